/*
 * Tests the path of telemetry from an exception or an observer call to the app's observer.
 * RecordingObserver stands in for the app at the end of each chain, and MakeBroker builds a real
 * broker with fixed sender texts, so the tests can compare exact metadata and order. The last test
 * joins broker and spam filter in a loop, as the aggregated event travels through both.
 */
#include <gmock/gmock.h>

#include "Libraries/Corbel.V6/Events/CorbelEventBroker.h"
#include "Libraries/Corbel.V6/Events/CorbelObserver.h"
#include "Libraries/Corbel.V6/Events/EventFilters.h"
#include "Libraries/Corbel.V6/Http/CorbelHttpException.h"

namespace Corbel::V6 {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;

// Keeps a copy of each event it gets and can act as an app whose observer throws.
struct RecordingObserver : IEventObserver {
    void OnEvent(const TelemetryEvent& event) override {
        Events.push_back(event);
        // Throws only after recording, so a failing event still shows up in Names().
        if (event.Name == Failing) {
            throw IoError("disk");
        }
    }
    std::vector<std::string> Names() const {
        std::vector<std::string> names;
        for (const auto& event : Events) {
            names.push_back(event.Name);
        }
        return names;
    }
    std::vector<TelemetryEvent> Events;
    std::string Failing;
};

// Adds the test's own events to the standard ones; a name that is already among them makes the
// broker's constructor throw.
static Ref<CorbelEventBroker> MakeBroker(Ref<IEventObserver> observer, std::vector<EventConfiguration> more = {}) {
    auto events = ConnectionEvents();
    events.insert(events.end(), more.begin(), more.end());
    return Make<CorbelEventBroker>(
        EventSender{"skein", "6.4.0", "group", {.Runtime = "r", .OsName = "n", .OsVersion = "v"}}, std::move(events),
        FormatEventException, std::move(observer));
}

TEST(EventException, TellsTheRootCauseInAWord) {
    // The generic parameter keeps the concrete type, which the formatter needs to recognize
    // status, retry and aggregate errors.
    auto root = [](auto error) { return std::make_exception_ptr(std::move(error)); };
    auto host = root(IoError("Host 'x' has no address"));
    auto late = root(TimeoutError("Connect ended"));
    struct Case {
        std::exception_ptr Error;
        std::string Code;
    };
    for (const auto& [error, code] : {
             // The inner error decides, so "SSL" in the outer message is ignored. The text
             // "Connect ended" has no keyword either; "Timeout" comes from the type name.
             Case{root(IoError("outer: SSL", late)), "Timeout"},
             Case{host, "DNS"},
             Case{root(IoError("ssl: no certificate")), "SSL"},
             Case{root(IoError("Failed to connect to 1.2.3.4: No route to host")), "FailedToConnect"},
             Case{root(IoError("The connection was cut.")), "The connection was cut."},
             Case{root(std::runtime_error("odd")), "odd"},
             Case{root(CorbelStatusHttpException("Get", "http://a", 503)), "Http code '503'"},
             Case{root(CorbelStatusHttpException("Get", "http://a", 400, CorbelIncident{"full", "7"})),
                  "Http code '400' (code: 7, message: full)"},
             Case{root(AggregateError({late, host})), "[Timeout, DNS]"},
             Case{root(CorbelRetryConnectionException("tried", {root(IoError("outer", host)), late})),
                  "[DNS, Timeout]"},
         }) {
        EXPECT_EQ(FormatEventException(error).Code, code);
    }
    // The full text keeps the same order and brackets as the code, but with the unshortened
    // messages.
    EXPECT_EQ(FormatEventException(root(AggregateError({late, host}))).Full,
              "[Connect ended, Host 'x' has no address]");
}

TEST(CorbelEventBroker, BuildsRegisteredEvents) {
    auto host = std::make_shared<RecordingObserver>();
    auto broker = MakeBroker(host);
    CorbelObserver observer(broker);
    observer.OnConnectFallbackTransportFailed(TransportType::HttpLongPolling,
                                              std::make_exception_ptr(IoError("Timeout after all")));
    // ElementsAre also checks the order: sender texts, standard keys, the reason, then the
    // transport, which the builder held back until Finish. The browser was not set and appears as
    // an empty text.
    EXPECT_THAT(host->Events.at(0).Metadata,
                ElementsAre(Pair("event_group", "group"), Pair("event_type", "telemetry"), Pair("os_name", "n"),
                            Pair("os_version", "v"), Pair("runtime", "r"), Pair("browser", ""),
                            Pair("skein_event_name", "ConnectFallbackTransportFailed"),
                            Pair("skein_event_version", "6.4.0"), Pair("skein_event_sdk", "cx"),
                            Pair("skein_event_pairing", "True"), Pair("skein_event_metadata_reason", "Timeout"),
                            Pair("skein_event_metadata_full_reason", "Timeout after all"),
                            Pair("skein_event_metadata_transport", "HttpLongPolling")));
    EXPECT_EQ(host->Events[0].Level, EventLevel::Warn);
    // Shortened from the message "Timeout after all".
    EXPECT_EQ(host->Events[0].GetReason(), "Timeout");

    EXPECT_THROW(broker->SendEvent("Unknown"), InvalidOperationError);
    // "ConnectionRecovered" is already in ConnectionEvents(), so building the broker fails.
    EXPECT_THROW(MakeBroker(host, {{"ConnectionRecovered", "telemetry"}}), InvalidOperationError);
    // The builder accepts both entries; the repeated key is rejected when Finish adds the second
    // one.
    EXPECT_THROW(broker->SendEvent("ConnectionRecovered",
                                   [](auto& event) { event.WithMetadata("a", "1").WithMetadata("a", "2"); }),
                 ArgumentError);
}

TEST(EventFilters, GoByLevelAndSurviveTheHost) {
    auto host = std::make_shared<RecordingObserver>();
    host->Failing = "Bad";
    auto factory = std::make_shared<CorbelLoggerFactory>();
    // Leaves Level at its default, Info.
    auto chain = DecorateWithCommonDecorators({.Observer = host, .AlwaysPostEvents = {"Always"}}, factory);
    for (const auto& [name, level] :
         {std::pair("Warn", EventLevel::Warn), std::pair("Quiet", EventLevel::Diagnostics),
          std::pair("Always", EventLevel::Diagnostics), std::pair("Bad", EventLevel::Info)}) {
        chain->OnEvent({.Name = name, .Level = level});
    }
    // "Quiet" is below Info and is stopped, while "Always" has the same level but passes by name.
    // "Bad" is recorded before its error is caught by the guard, so the loop goes on.
    EXPECT_THAT(host->Names(), ElementsAre("Warn", "Always", "Bad"));
    // Without an observer the event must simply vanish, not cause a crash.
    DecorateWithCommonDecorators({}, factory)->OnEvent({.Name = "Nobody"});
}

TEST(EventFilters, RepeatedFailuresBecomeOneEvent) {
    auto host = std::make_shared<RecordingObserver>();
    auto named = [](std::string name) { return [name](const TelemetryEvent& event) { return event.Name == name; }; };
    // Filter and broker need each other, so the broker is declared empty, captured by reference
    // and assigned once the filter exists. No event may be sent before that.
    Ref<IEventBroker> broker;
    auto filter = Make<FilterSpamEventObserverDecorator>(
        FilterSpamEventObserverDecorator::Rules{named("Alert"), named("Failed"), named("Connected"), "Aggregated", 3},
        [&](const std::string& name, std::string content) {
            broker->SendEvent(name, [&](auto& event) { event.WithEventContent(content); });
        },
        host);
    broker = MakeBroker(filter, {{"Aggregated", "telemetry"}});
    // Feeds the filter directly, so names such as "a" need no registration. Only "Aggregated" goes
    // through the broker. The result is all the host has received since its events were last
    // cleared, not just this call's share.
    auto send = [&](std::initializer_list<const char*> names) {
        for (const auto* name : names) {
            filter->OnEvent({.Name = name, .Metadata = {{"key", name}}});
        }
        return host->Names();
    };
    // "a" and the first "Failed" pass, then "b" and "c" are buffered. "Alert" passes without
    // touching the buffer. The second "Failed" is dropped and discards "b" and "c", which leaves
    // only "d" waiting.
    EXPECT_THAT(send({"a", "Failed", "b", "c", "Alert", "Failed", "d"}), ElementsAre("a", "Failed", "Alert"));
    // "d" is still held from the call before, so "e" makes two and "f" makes three, the size that
    // sends the batch.
    EXPECT_THAT(send({"e", "f"}), ElementsAre("a", "Failed", "Alert", "Aggregated"));
    EXPECT_EQ(host->Events.back().GetMetadataValue("event_metadata_content"),
              "Event: d\nMetadata:\n[key: d]\nEvent: e\nMetadata:\n[key: e]\nEvent: f\nMetadata:\n[key: f]\n");
    // Clears only the host's record; the filter is still filtering, now with an empty buffer.
    host->Events.clear();
    // "g" is held until "Connected" releases it, with the aggregated event first. After that "h"
    // passes directly, and the second "Connected" finds nothing buffered, so no further aggregated
    // event appears.
    EXPECT_THAT(send({"g", "Connected", "h", "Connected"}), ElementsAre("Aggregated", "Connected", "h", "Connected"));
    EXPECT_THAT(host->Events.front().GetMetadataValue("event_metadata_content").value(), HasSubstr("Event: g"));
}

}  // namespace Corbel::V6
