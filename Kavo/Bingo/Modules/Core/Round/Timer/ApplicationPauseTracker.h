/*
 * Holds the one source of pause lengths and the two objects that live on it. The tracker listens
 * from Created() to Dispose() and passes each finished pause to its subscribers. The sum follows
 * these events only between BeginTracking() and EndTracking(), while the delay subscribes anew for
 * each stretch that it waits.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Timer/IApplicationPauseTracker.h"
#include "Libraries/ClientLibraries.Common/IApplicationStateMonitor.h"

namespace Kavo::Bingo::Round {

class ApplicationPauseTracker final : public Object, public IApplicationPauseTracker {
public:
    ApplicationPauseTracker(Ref<ClientLibraries::Common::IApplicationStateMonitor> monitor, Ref<IClock> clock)
        : _monitor(std::move(monitor)), _clock(std::move(clock)) {}
    void Created() override;
    void Dispose() override;

    Event<>& Paused() override { return _paused; }
    Event<float>& Resumed() override { return _resumed; }

private:
    void OnPause();
    void OnResume();

    Ref<ClientLibraries::Common::IApplicationStateMonitor> _monitor;
    Ref<IClock> _clock;
    // Elapsed time at which the current pause began; empty while the app runs. A second pause
    // signal in a row leaves it as it is, so the length counts from the first.
    std::optional<TimeSpan> _pausedSince;
    Event<> _paused;
    Event<float> _resumed;
    Subscription _applicationPaused;
    Subscription _applicationResumed;
};

// Adds up the pauses while a round is prepared, because the round counts as if it had gone on meanwhile.
class AppPauseDurationTracker final : public Object {
public:
    explicit AppPauseDurationTracker(Ref<IApplicationPauseTracker> pauseTracker)
        : _pauseTracker(std::move(pauseTracker)) {}
    float PauseSeconds() const { return _pauseSeconds; }
    // Starts again from 0, but a call while tracking is on changes nothing, so no pause already
    // counted is lost.
    void BeginTracking();
    // PauseSeconds() keeps the sum.
    void EndTracking() { _resumed.Reset(); }
    void Dispose() override { EndTracking(); }

private:
    void OnResumed(float seconds) { _pauseSeconds += seconds; }

    Ref<IApplicationPauseTracker> _pauseTracker;
    float _pauseSeconds = 0;
    // Doubles as the sign that tracking is on.
    Subscription _resumed;
};

class AppPauseAwareDelay final : public Object, public IAppPauseAwareDelay {
public:
    AppPauseAwareDelay(Ref<IApplicationPauseTracker> pauseTracker, Ref<IClock> clock)
        : _pauseTracker(std::move(pauseTracker)), _clock(std::move(clock)) {}
    Task<> WaitForSecondsAsync(float durationSeconds, CancellationToken token) override;

private:
    Ref<IApplicationPauseTracker> _pauseTracker;
    Ref<IClock> _clock;
};

}  // namespace Kavo::Bingo::Round
