/*
 * Declares a timer that is started once, follows the app's pauses until its end, and has to be
 * stopped before it can start again. Expiry alone doesn't free it, because the cancellation source
 * stays set until Stop().
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Timer/IApplicationPauseTracker.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/IRoundTimerService.h"

namespace Kavo::Bingo::Round {

class RoundTimerService final : public Object, public IRoundTimerService {
public:
    explicit RoundTimerService(Ref<IApplicationPauseTracker> pauseTracker) : _pauseTracker(std::move(pauseTracker)) {}

    Event<>& Expired() override { return _expired; }
    float OverdueSeconds() const override { return _overdueSeconds; }
    void Start(float roundDurationSeconds, float roundStartTimeSeconds) override;
    void Stop() override;
    void Dispose() override { Stop(); }

private:
    void Continue();
    Task<> WaitAsync(double seconds, CancellationToken token);
    void OnResumed(float pauseSeconds);

    Ref<IApplicationPauseTracker> _pauseTracker;
    Event<> _expired;
    // In game time, like the start that is passed in; moved back by each pause.
    double _endTimeSeconds = 0;
    float _overdueSeconds = 0;
    // Set from Start() to Stop().
    std::optional<CancellationSource> _wait;
    // Held only while the end is still ahead.
    Subscription _resumed;
};

}  // namespace Kavo::Bingo::Round
