/*
 * Runs one timer for the end of a round, kept as a point in game time. Start() works out the end,
 * and Continue() either waits for the rest or raises Expired at once. Each resume moves the end
 * and goes through Continue() again.
 */
#include "Kavo/Bingo/Modules/Core/Round/Timer/RoundTimerService.h"

namespace Kavo::Bingo::Round {

static const ClassLogger Log("RoundTimerService");

void RoundTimerService::Start(float roundDurationSeconds, float roundStartTimeSeconds) {
    if (_wait) {
        ErrorHandler::Report(Errors::Bingo::Round::TimerServiceAlreadyStartedWarning,
                             "RoundTimerService already started, ignoring duplicate Start call");
        return;
    }
    _endTimeSeconds = static_cast<double>(roundStartTimeSeconds) + static_cast<double>(roundDurationSeconds);
    _overdueSeconds = 0;
    _wait.emplace();
    _resumed = _pauseTracker->Resumed().Subscribe(this, &RoundTimerService::OnResumed);
    Continue();
}

void RoundTimerService::Stop() {
    _resumed.Reset();
    if (auto wait = std::exchange(_wait, std::nullopt)) {
        wait->Cancel();
    }
}

void RoundTimerService::OnResumed(float pauseSeconds) {
    // Game time stood still, so the end comes nearer instead. With the end at 100 and the game at
    // 85, a pause of 20 moves the end to 80: Expired comes now, 5 seconds overdue.
    _endTimeSeconds -= static_cast<double>(pauseSeconds);
    Continue();
}

void RoundTimerService::Continue() {
    // The old wait has to go first, or it would raise Expired a second time.
    std::exchange(_wait, CancellationSource())->Cancel();
    double left = _endTimeSeconds - FrameClockOfProcess().Scaled();
    if (left > 0) {
        Forget(WaitAsync(left, _wait->Token()), Log, _wait->Token());
        return;
    }
    _overdueSeconds = static_cast<float>(-left);
    // Without this, a pause after the end would raise Expired again.
    _resumed.Reset();
    _expired.RaiseReporting();
}

Task<> RoundTimerService::WaitAsync(double seconds, CancellationToken token) {
    co_await Delay(seconds, std::move(token));
    _overdueSeconds = 0;
    _resumed.Reset();
    _expired.RaiseReporting();
}

}  // namespace Kavo::Bingo::Round
