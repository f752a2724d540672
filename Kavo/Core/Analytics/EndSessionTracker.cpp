#include "Kavo/Core/Analytics/EndSessionTracker.h"

#include "Engine/Host/Window.h"
#include "Kavo/Core/Analytics/AnalyticsEvents.h"

namespace Kavo::Core {

void EndSessionTracker::Initialize() {
    if (_monitor) {
        _paused = _monitor->ApplicationPauseAsync().Subscribe(this, &EndSessionTracker::OnPausedAsync);
    }
    _quitting = Window::Current().Quitting.Subscribe(this, &EndSessionTracker::OnQuitting);
}

void EndSessionTracker::Dispose() {
    _paused.Reset();
    _quitting.Reset();
}

Task<> EndSessionTracker::OnPausedAsync() {
    return _sender->SendEventImmediatelyAsync(EndSessionEventData{EndSessionReasonConsts::Background});
}

// Nobody has to wait for this event: the stream stores it before the process ends.
void EndSessionTracker::OnQuitting() {
    _sender->SendEvent(EndSessionEventData{EndSessionReasonConsts::Closed});
}

}  // namespace Kavo::Core
