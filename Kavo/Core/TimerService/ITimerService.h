#pragma once

#include "Kavo/Core/TimerService/Timer.h"

namespace Kavo::Core {

// Countdowns by name, for all who show or await the same end:
//
//     _timer = _timers->CreateTimer("hourly-reward-countdown", TimerType::Unscaled, seconds);
//     _ticked = _timer->TimerTicked.Subscribe(this, &HourlyRewardWidget::ShowSecondsLeft);
//     ShowSecondsLeft(seconds);
//
// None of its functions gives a null timer but GetTimer. Main thread only.
class ITimerService {
public:
    virtual ~ITimerService() = default;

    // The timer runs until its end, even if nobody holds it. Without a name or a positive duration it is over at once,
    // which is reported. Names may be used twice; the functions below then mean the older timer.
    virtual Ref<Timer> CreateTimer(std::string timerId, TimerType type, std::int64_t seconds) = 0;
    virtual Ref<Timer> GetTimer(std::string_view timerId) const = 0;
    // With `shouldExecuteOnComplete`, its listeners hear that it has ended, as if its time were over.
    virtual void RemoveTimer(std::string_view timerId, bool shouldExecuteOnComplete) = 0;

    bool HasTimer(std::string_view timerId) const { return GetTimer(timerId) != nullptr; }
    // Returns a timer that is over if there is none of that name, so that views needn't check for null.
    Ref<Timer> GetActiveTimer(std::string_view timerId) const {
        auto timer = GetTimer(timerId);
        return timer && !timer->HasTimerEnded() ? timer : Make<Timer>();
    }
};

}  // namespace Kavo::Core
