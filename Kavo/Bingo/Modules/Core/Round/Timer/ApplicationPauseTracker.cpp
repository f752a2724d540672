/*
 * Turns the app's pause and resume signals into a pause with a measured length, and puts that to
 * use twice. The tracker notes the clock when a pause begins and raises the length when it ends;
 * one user adds these lengths up, the other wakes its delay by them.
 */
#include "Kavo/Bingo/Modules/Core/Round/Timer/ApplicationPauseTracker.h"

namespace Kavo::Bingo::Round {

void ApplicationPauseTracker::Created() {
    Object::Created();
    _applicationPaused = _monitor->ApplicationPause().Subscribe(this, &ApplicationPauseTracker::OnPause);
    _applicationResumed = _monitor->ApplicationResume().Subscribe(this, &ApplicationPauseTracker::OnResume);
}

void ApplicationPauseTracker::Dispose() {
    _applicationPaused.Reset();
    _applicationResumed.Reset();
}

void ApplicationPauseTracker::OnPause() {
    if (!_pausedSince) {
        _pausedSince = _clock->Elapsed();
        _paused.Raise();
    }
}

void ApplicationPauseTracker::OnResume() {
    // The exchange clears the start before anyone is told, so a resume without a pause before it
    // raises nothing.
    if (auto since = std::exchange(_pausedSince, std::nullopt)) {
        _resumed.Raise(static_cast<float>(ToSeconds(_clock->Elapsed() - *since)));
    }
}

void AppPauseDurationTracker::BeginTracking() {
    if (!_resumed) {
        _pauseSeconds = 0;
        _resumed = _pauseTracker->Resumed().Subscribe(this, &AppPauseDurationTracker::OnResumed);
    }
}

Task<> AppPauseAwareDelay::WaitForSecondsAsync(float durationSeconds, CancellationToken token) {
    // The deadline is fixed once. If a wait of 10 seconds is paused after 4 for 5 seconds, the
    // resume cancels the inner wait and the loop finds 1 second left.
    const auto deadline = _clock->Elapsed() + Seconds(durationSeconds);
    while (!token.IsCancelled()) {
        const double remaining = ToSeconds(deadline - _clock->Elapsed());
        if (remaining <= 0) {
            co_return;
        }
        // A pause cancels the wait, and afterwards only the rest is waited for.
        auto wait = std::make_shared<CancellationSource>(token);
        auto resumed = _pauseTracker->Resumed().Subscribe([wait](float) { wait->Cancel(); });
        auto outcome = co_await Settled(Delay(remaining, wait->Token(), Time::Unscaled));
        if (outcome.IsCompleted()) {
            co_return;
        }
        // Throws if the caller cancelled; after a resume it does nothing, and the loop goes on.
        token.ThrowIfCancelled();
    }
}

}  // namespace Kavo::Bingo::Round
