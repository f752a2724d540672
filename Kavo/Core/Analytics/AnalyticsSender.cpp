#include "Kavo/Core/Analytics/AnalyticsSender.h"

namespace Kavo::Core {

void AnalyticsSender::SendEvent(std::string eventName, Ref<AnalyticsEventData> eventData) {
    _dispatcher->Dispatch(BuildEvent(std::move(eventName), std::move(eventData)));
}

Task<> AnalyticsSender::SendEventImmediatelyAsync(std::string eventName, Ref<AnalyticsEventData> eventData) {
    co_await _dispatcher->DispatchAsync(BuildEvent(std::move(eventName), std::move(eventData)));
    co_await _dispatcher->FlushAsync();
}

Ref<AnalyticsEvent> AnalyticsSender::BuildEvent(std::string eventName, Ref<AnalyticsEventData> eventData) const {
    auto event = std::make_shared<AnalyticsEvent>();
    event->EventType = _eventType;
    event->EventName = std::move(eventName);
    event->FunnelId = _context->FunnelId();
    event->Platform = _context->Platform();
    event->BuildNumber = _context->BuildNumber();
    event->IsDevBuild = _context->IsDevBuild();
    event->PlayerSeed = _context->PlayerSeed();
    event->GitBranch = _context->Branch();
    event->GitCommit = _context->VcsRevision();
    event->Environment = _context->Environment();
    event->EventData = std::move(eventData);
    return event;
}

}  // namespace Kavo::Core
