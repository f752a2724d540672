/*
 * Holds events back until a login, then passes them to the stream. Dispatch() and DispatchAsync()
 * share one path, which either queues the event or stamps the session and sends it. Release()
 * opens that path for good and replays the queue through it, oldest first.
 */
#include "Kavo/Core/Analytics/AnalyticsEventDispatcher.h"

#include "Kavo/Core/Logging/AnnaloExtension.h"

namespace Kavo::Core {

static const ClassLogger Log("AnalyticsEventDispatcher");

void AnalyticsEventDispatcher::Initialize() {
    if (_login->IsLoggedIn()) {
        Release();
    } else {
        _loggedIn = _login->LoggedIn().Subscribe(
            this, [](AnalyticsEventDispatcher* self, const LoginStatus&) { self->Release(); });
    }
}

void AnalyticsEventDispatcher::Dispose() {
    _loggedIn.Reset();
    // Empty once Release() has run, so only events that never saw a login go out this way.
    for (auto& event : std::exchange(_waiting, {})) {
        event->SessionId = _context->SessionId();
        Forget(_stream->SendUnauthorizedAsync(std::move(event)), this, &AnalyticsEventDispatcher::OnSendFailed);
    }
}

void AnalyticsEventDispatcher::Dispatch(Ref<AnalyticsEvent> event) {
    Forget(DispatchAsync(std::move(event)), this, &AnalyticsEventDispatcher::OnSendFailed);
}

Task<> AnalyticsEventDispatcher::DispatchAsync(Ref<AnalyticsEvent> event) {
    if (!_isReleased) {
        Keep(std::move(event));
        return ReadyTask();
    }
    event->SessionId = _context->SessionId();
    return _stream->SendAsync(std::move(event));
}

Task<> AnalyticsEventDispatcher::FlushAsync() {
    co_await _stream->FlushAsync();
}

void AnalyticsEventDispatcher::Release() {
    _loggedIn.Reset();
    // Must be set before the loop, or Dispatch() would put each event straight back into the
    // queue.
    _isReleased = true;
    for (auto& event : std::exchange(_waiting, {})) {
        Dispatch(std::move(event));
    }
}

void AnalyticsEventDispatcher::Keep(Ref<AnalyticsEvent> event) {
    // With 256 events waiting, the next one pushes out the oldest, so the queue never grows past
    // the limit.
    if (_waiting.size() == MaxBufferedEvents) {
        _waiting.pop_front();
        ErrorHandler::Report(Errors::Analytics::PreLoginBufferFullWarning,
                             Text::Format("Pre-login buffer full ({0}); dropped oldest event.", MaxBufferedEvents));
    }
    // Stamped on arrival, since the event may be sent much later; the session, by contrast, is
    // filled in on sending.
    const auto now = _clock->UtcNow().time_since_epoch();
    event->TimestampClient = std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
    _waiting.push_back(std::move(event));
}

void AnalyticsEventDispatcher::OnSendFailed(std::exception_ptr error) {
    AnnaloExtension::LogTaskError(Log, error);
}

}  // namespace Kavo::Core
