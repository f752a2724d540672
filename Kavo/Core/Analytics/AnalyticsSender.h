/*
 * Declares the sender that stands between the code that reports events and the dispatcher. One
 * class serves both kinds of events, told apart by the type given to the constructor.
 */
#pragma once

#include "Kavo/Core/Analytics/AnalyticsEventDispatcher.h"
#include "Kavo/Core/Analytics/IAnalyticsSender.h"

namespace Kavo::Core {

// Puts events into the envelope that all events have. The type tells players' events from technical ones.
class AnalyticsSender final : public Object, public ITechAnalyticsSender {
public:
    // Goes out as "event_type" in the JSON.
    static constexpr auto PlayersType = "analytics";
    static constexpr auto TechType = "tech";

    AnalyticsSender(std::string eventType, Ref<AnalyticsEventDispatcher> dispatcher, Ref<IAnalyticsContext> context)
        : _eventType(std::move(eventType)), _dispatcher(std::move(dispatcher)), _context(std::move(context)) {}

    using IAnalyticsSender::SendEvent;
    using IAnalyticsSender::SendEventImmediatelyAsync;
    void SendEvent(std::string eventName, Ref<AnalyticsEventData> eventData) override;
    Task<> SendEventImmediatelyAsync(std::string eventName, Ref<AnalyticsEventData> eventData) override;

private:
    Ref<const AnalyticsEventContext> DescribeContext() const;
    Ref<AnalyticsEvent> BuildEvent(std::string eventName, Ref<AnalyticsEventData> eventData) const;

    const std::string _eventType;
    const Ref<AnalyticsEventDispatcher> _dispatcher;
    const Ref<IAnalyticsContext> _context;
    // Has to stay below _context: members are initialized in the order of their declaration, and
    // DescribeContext reads _context. Later changes to these values don't reach the events.
    const Ref<const AnalyticsEventContext> _eventContext = DescribeContext();
};

}  // namespace Kavo::Core
