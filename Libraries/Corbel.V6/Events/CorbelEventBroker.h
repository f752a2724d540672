#pragma once

#include <span>

#include "Libraries/Corbel.V6/Events/EventException.h"
#include "Libraries/Corbel.V6/Events/IEventBroker.h"
#include "Libraries/Corbel.V6/Events/TelemetryEvent.h"
#include "Libraries/Corbel.V6/Settings/ClientInfo.h"

namespace Corbel::V6 {

struct EventConfiguration {
    std::string EventName;
    std::string EventType;
    EventLevel Level = EventLevel::Info;
};

// The events about making, losing and recovering a connection. Each kind of client adds its own events.
std::vector<EventConfiguration> ConnectionEvents();

// Describes the client that sends the events. Every event contains these texts.
struct EventSender {
    std::string ProjectName;
    std::string ProjectVersion;
    std::string EventGroup;
    ClientInfo Client;
};

class CorbelEventBroker : public Object, public IEventBroker {
public:
    // Throws an InvalidOperationError for a name that is registered twice.
    CorbelEventBroker(EventSender sender, std::vector<EventConfiguration> events, EventExceptionFormatter formatter,
                      Ref<IEventObserver> observer);

    // Throws an InvalidOperationError for a name that is not registered.
    void SendEvent(const std::string& name, const Build& build = nullptr) override;

private:
    const EventSender _sender;
    OrderedMap<std::string, EventConfiguration> _events;
    const EventExceptionFormatter _formatter;
    const Ref<IEventObserver> _observer;
};

}  // namespace Corbel::V6
