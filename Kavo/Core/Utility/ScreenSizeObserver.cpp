/*
 * Keeps at most one telling under way: each change of the rectangle, and each enabling, cancels
 * the one before and starts afresh.
 */
#include "Kavo/Core/Utility/ScreenSizeObserver.h"

namespace Kavo::Core {

COMPONENT(ScreenSizeObserver);

static const ClassLogger Log("ScreenSizeObserver");

void ScreenSizeObserver::OnEnabled() {
    Component::OnEnabled();
    Schedule();
}

void ScreenSizeObserver::OnDisabled() {
    _telling.Cancel();
    Component::OnDisabled();
}

void ScreenSizeObserver::Schedule() {
    _telling.Cancel();
    // Tied to the component's lifetime, so no telling outlives it.
    _telling = CancellationSource(LifetimeToken());
    Forget(TellAsync(_telling.Token()), Log, _telling.Token());
}

Task<> ScreenSizeObserver::TellAsync(CancellationToken token) {
    co_await WaitUntil(
        [this] {
            auto size = OwnTransform().Size();
            return size.X > 0 && size.Y > 0;
        },
        token);
    // Counted from when the rectangle has an area, not from the change.
    co_await NextFrame(token);
    _sizeChanged.Raise();
}

}  // namespace Kavo::Core
