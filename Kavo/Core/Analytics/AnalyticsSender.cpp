/*
 * Wraps an event's name and data in the common envelope and hands it to the dispatcher. The build
 * and platform details are read once, when the sender is made, while the player seed is read for
 * each event.
 */
#include "Kavo/Core/Analytics/AnalyticsSender.h"

namespace Kavo::Core {

void AnalyticsSender::SendEvent(std::string eventName, Ref<AnalyticsEventData> eventData) {
    _dispatcher->Dispatch(BuildEvent(std::move(eventName), std::move(eventData)));
}

Task<> AnalyticsSender::SendEventImmediatelyAsync(std::string eventName, Ref<AnalyticsEventData> eventData) {
    co_await _dispatcher->DispatchAsync(BuildEvent(std::move(eventName), std::move(eventData)));
    // The flush comes after the dispatch has been awaited; started earlier, it could miss this
    // event.
    co_await _dispatcher->FlushAsync();
}

Ref<const AnalyticsEventContext> AnalyticsSender::DescribeContext() const {
    return std::make_shared<AnalyticsEventContext>(
        AnalyticsEventContext{_context->FunnelId(), _context->BuildNumber(), _context->IsDevBuild(), _context->Branch(),
                              _context->VcsRevision(), _context->Platform(), _context->Environment()});
}

Ref<AnalyticsEvent> AnalyticsSender::BuildEvent(std::string eventName, Ref<AnalyticsEventData> eventData) const {
    auto event = std::make_shared<AnalyticsEvent>();
    event->EventType = _eventType;
    event->EventName = std::move(eventName);
    event->PlayerSeed = _context->PlayerSeed();
    event->EventData = std::move(eventData);
    // All events of this sender point to the same context, which is const and so can be shared.
    event->Context = _eventContext;
    return event;
}

}  // namespace Kavo::Core
