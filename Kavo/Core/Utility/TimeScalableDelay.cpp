/*
 * Adds up scaled frame times until the delay is reached. Settled holds back a cancellation until
 * the callbacks have run; Rethrow then passes it on.
 */
#include "Kavo/Core/Utility/TimeScalableDelay.h"

#include "Engine/Frames/FrameLoop.h"

namespace Kavo::Core {

Task<> TimeScalableDelay::RunAsync(CancellationToken token) {
    auto wait = co_await Settled(WaitAsync(std::move(token)));
    // A copy, so a callback may add others.
    for (const auto& callback : std::vector(_onCompleted)) {
        callback();
    }
    wait.Rethrow();
}

Task<> TimeScalableDelay::WaitAsync(CancellationToken token) const {
    for (double elapsed = 0; elapsed + FrameLoop::Forgiven < _seconds;) {
        co_await NextFrame(token);
        // At a TimeScale of 2, 4 seconds pass in 2.
        elapsed += FrameClockOfProcess().ScaledDelta() * TimeScale;
    }
}

}  // namespace Kavo::Core
