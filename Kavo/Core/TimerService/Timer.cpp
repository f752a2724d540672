/*
 * Counts down in whole seconds by comparing the frame clock with the time up to which it has
 * already counted. It raises only TimerTicked; ending is left to the timer service, which looks at
 * HasTimerEnded() after each Tick().
 */
#include "Kavo/Core/TimerService/Timer.h"

#include "Engine/Frames/FrameLoop.h"

namespace Kavo::Core {

Timer::Timer(std::string timerId, TimerType type, std::int64_t seconds)
    : _timerId(std::move(timerId)), _type(type), _remainingSeconds(seconds), _countedUntil(Now()) {}

void Timer::ChangeDuration(std::int64_t seconds) {
    // 0 is allowed and ends the timer without raising anything, which RemoveTimer() relies on. An
    // ended timer can't be revived.
    if (seconds < 0 || HasTimerEnded()) {
        ErrorHandler::Report(
            Errors::TimerService::ChangeRemainingTimeOfFinishedTimerWarning,
            "Unwanted Timer behavior: Tried to change remaining time of an already finished timer (Id: " + _timerId +
                ")!");
        return;
    }
    _remainingSeconds = seconds;
}

void Timer::Tick() {
    const double now = Now();
    // The small allowance lets a second count that rounding has left a little short. After 2.4 s
    // this is 2: listeners hear once, and a scaled timer keeps the 0.4 s for its next second.
    const auto passed = static_cast<std::int64_t>(now - _countedUntil + FrameLoop::Forgiven);
    if (passed < 1) {
        return;
    }
    // Real time drops what is left of the second: the countdowns of events have always run that way.
    _countedUntil = _type == TimerType::Scaled ? _countedUntil + static_cast<double>(passed) : now;
    // A long frame may pass more seconds than are left, but listeners never hear of less than 0.
    _remainingSeconds = std::max<std::int64_t>(_remainingSeconds - passed, 0);
    TimerTicked.Raise(_remainingSeconds);
}

double Timer::Now() const {
    const auto& clock = FrameClockOfProcess();
    return _type == TimerType::Scaled ? clock.Scaled() : clock.Real();
}

}  // namespace Kavo::Core
