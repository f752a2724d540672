/*
 * Turns an event name into a complete TelemetryEvent and hands it to one observer. The constructor
 * indexes the configurations by name, and SendEvent looks the name up, fills in the sender's texts
 * and lets the caller's callback add more through an EventBuilder. Exception data and content go
 * into the event at once, while the caller's own metadata waits in the builder until Finish, so it
 * comes last whatever the order of calls.
 */
#include "Libraries/Corbel.V6/Events/CorbelEventBroker.h"

namespace Corbel::V6 {

// CorbelObserver sends its events by these exact names, so a name changed here must change there
// too, or SendEvent throws.
std::vector<EventConfiguration> ConnectionEvents() {
    return {
        {"CorbelConnectCompleted", "telemetry", EventLevel::Info},
        {"CorbelConnectFailed", "telemetry", EventLevel::Info},
        {"ConnectionInterrupted", "telemetry", EventLevel::Error},
        {"ConnectionRecovered", "telemetry", EventLevel::Info},
        {"ConnectPreferredTransport", "telemetry", EventLevel::Info},
        {"ConnectPreferredTransportFailed", "telemetry", EventLevel::Warn},
        {"ConnectFallbackTransport", "telemetry", EventLevel::Warn},
        {"ConnectFallbackTransportFailed", "telemetry", EventLevel::Warn},
        {"FallbackTransportConnected", "telemetry", EventLevel::Info},
        {"ConnectionFailedAggregatedLog", "telemetry", EventLevel::Error},
    };
}

namespace {

class EventBuilder : public IEventBuilder {
public:
    EventBuilder(TelemetryEvent& event, const EventExceptionFormatter& formatter)
        : _event(event), _formatter(formatter) {}

    IEventBuilder& WithExceptionData(const std::exception_ptr& exception) override {
        // Adds both keys directly to the event, so call this at most once per event: a repeated
        // key is rejected.
        auto [code, full] = _formatter(exception);
        _event.AddMetadata("event_metadata_reason", std::move(code));
        _event.AddMetadata("event_metadata_full_reason", std::move(full));
        return *this;
    }
    IEventBuilder& WithEventContent(std::string text) override {
        if (!text.empty()) {
            _event.AddMetadata("event_metadata_content", std::move(text));
        }
        return *this;
    }
    IEventBuilder& WithMetadata(std::string key, std::string value) override {
        // An entry without a key is dropped silently. Duplicates are not noticed here but when
        // Finish adds them to the event.
        if (!key.empty()) {
            _metadata.emplace_back(std::move(key), std::move(value));
        }
        return *this;
    }
    void Finish() {
        for (auto& [key, value] : _metadata) {
            _event.AddMetadata(key, std::move(value));
        }
    }

private:
    TelemetryEvent& _event;
    const EventExceptionFormatter& _formatter;
    std::vector<std::pair<std::string, std::string>> _metadata;
};

}  // namespace

CorbelEventBroker::CorbelEventBroker(EventSender sender, std::vector<EventConfiguration> events,
                                     EventExceptionFormatter formatter, Ref<IEventObserver> observer)
    : _sender(std::move(sender)), _formatter(std::move(formatter)), _observer(std::move(observer)) {
    for (auto& event : events) {
        // Copied first, because the configuration is moved in the next statement and the error
        // message still needs the name.
        auto name = event.EventName;
        if (!_events.emplace(name, std::move(event)).second) {
            throw InvalidOperationError("Event with name " + name + " is already registered");
        }
    }
}

void CorbelEventBroker::SendEvent(const std::string& name, const Build& build) {
    auto found = _events.find(name);
    if (found == _events.end()) {
        throw InvalidOperationError("Event with name " + name + " is not registered");
    }
    const auto& configuration = found->second;
    const auto& client = _sender.Client;
    TelemetryEvent event{.Name = name,
                         .EventType = configuration.EventType,
                         .Level = configuration.Level,
                         .ProjectName = _sender.ProjectName,
                         .Metadata = {{"event_group", _sender.EventGroup},
                                      {"event_type", configuration.EventType},
                                      {"os_name", client.OsName},
                                      {"os_version", client.OsVersion},
                                      {"runtime", client.Runtime},
                                      {"browser", client.Browser.value_or("")}}};
    // From here on the keys get the project name in front, such as "skein_event_name" for the
    // project "skein"; the keys in the initializer above stay as written.
    event.AddMetadata("event_name", name);
    event.AddMetadata("event_version", _sender.ProjectVersion);
    event.AddMetadata("event_sdk", "cx");
    event.AddMetadata("event_pairing", "True");
    if (build) {
        // The builder refers to the local event and lives only for this block, so a callback must
        // not keep it.
        EventBuilder builder(event, _formatter);
        build(builder);
        builder.Finish();
    }
    // Runs on the caller's thread, and what the observer throws reaches the caller of SendEvent.
    // The event dies on return, so an observer that needs it later has to copy it.
    _observer->OnEvent(event);
}

}  // namespace Corbel::V6
