/*
 * Measures time with pauses taken out, and limits operations by that time. The executor runs an
 * action next to a timer that sleeps in real time, but checks the suspendable clock before it
 * gives up.
 */
#include "Libraries/Corbel.V6/Utils/SuspendableClock.h"

namespace Corbel::V6 {

TimeSpan SuspendableClock::Time() const {
    std::lock_guard lock(_mutex);
    // Paused at 5 s and asked at 12 s, it still says 5. After a resume at 12 s, 7 s are taken off,
    // so 16.9 s gives 9.9.
    return _paused.value_or(_clock->Elapsed()) - _created - _totalPaused;
}

void SuspendableClock::Pause() {
    std::lock_guard lock(_mutex);
    if (!_paused) {
        _paused = _clock->Elapsed();
        _isRunning.Deactivate();
    }
}

void SuspendableClock::Resume() {
    {
        std::lock_guard lock(_mutex);
        if (_paused) {
            _totalPaused += _clock->Elapsed() - *_paused;
            _paused.reset();
        }
    }
    _isRunning.Activate();
}

Task<> SuspendableTimeoutExecutor::Execute(Action action, TimeSpan timeout, CancellationToken token) {
    CancellationSource stopping(token);
    // Cancels on every way out, which stops the timer after a success and the action after a
    // timeout.
    Subscription stop([&] { stopping.Cancel(); });
    auto running = action(stopping.Token());
    auto waiting = std::make_shared<CancellationSource>();
    Forget(CancelWhenOver(waiting, timeout, stopping.Token()));
    if (!running.IsFinished()) {
        (void)co_await Settled(Attached(running, waiting->Token()));
    }
    // The wait can end without the action only because the timer has cancelled it.
    if (!running.IsFinished()) {
        throw TimeoutError("Operation has been timed out");
    }
    co_await running;
}

Task<> SuspendableTimeoutExecutor::CancelWhenOver(Ref<CancellationSource> waiting, TimeSpan timeout,
                                                  CancellationToken token) {
    auto end = _clock->Time() + timeout;
    // With a limit of 10 s and a pause from 5 s to 12 s, the first delay is over at 10 s. The loop
    // goes on at 12 s, finds 5 s left, and ends at 17 s. A limit of zero skips the loop.
    for (auto left = timeout; left > TimeSpan::zero(); left = end - _clock->Time()) {
        co_await _delays->Delay(left, token);
        // While the clock is paused, the time that is left doesn't shrink. Without this wait, the loop would spin if
        // only little is left.
        co_await _clock->UntilRunning(token);
    }
    waiting->Cancel();
}

}  // namespace Corbel::V6
