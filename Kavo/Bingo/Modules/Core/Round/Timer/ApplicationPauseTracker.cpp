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
        _pausedSince = _clock->UtcNow();
        _paused.Raise();
    }
}

void ApplicationPauseTracker::OnResume() {
    if (auto since = std::exchange(_pausedSince, std::nullopt)) {
        // The player may have set the clock back.
        _resumed.Raise(std::max(0.f, static_cast<float>(ToSeconds(_clock->UtcNow() - *since))));
    }
}

void AppPauseDurationTracker::BeginTracking() {
    if (!_resumed) {
        _pauseSeconds = 0;
        _resumed = _pauseTracker->Resumed().Subscribe(this, &AppPauseDurationTracker::OnResumed);
    }
}

Task<> AppPauseAwareDelay::WaitForSecondsAsync(float durationSeconds, CancellationToken token) {
    auto deadline = _clock->UtcNow() + Seconds(durationSeconds);
    while (!token.IsCancelled()) {
        double remaining = std::min<double>(durationSeconds, ToSeconds(deadline - _clock->UtcNow()));
        if (remaining <= 0) {
            co_return;
        }
        // After a pause only the rest is waited for.
        auto wait = std::make_shared<CancellationSource>(token);
        auto resumed = _pauseTracker->Resumed().Subscribe([wait](float) { wait->Cancel(); });
        auto outcome = co_await Settled(Delay(remaining, wait->Token(), Time::Unscaled));
        if (outcome.IsCompleted()) {
            co_return;
        }
        token.ThrowIfCancelled();
    }
}

}  // namespace Kavo::Bingo::Round
