/*
 * Schedules callbacks by server time with one waiting task each. The using declaration keeps the
 * overload for objects visible, which the override would otherwise hide.
 */
#pragma once

#include "Kavo/Core/TimerService/ITimerSource.h"

namespace Kavo::Core {

class TaskTimerSource final : public Object, public ITimerSource {
public:
    using ITimerSource::ScheduleAt;
    Subscription ScheduleAt(UtcTime deadline, std::function<void()> onReached) override;

private:
    Task<> WaitAsync(UtcTime deadline, std::function<void()> onReached, CancellationToken token);
};

}  // namespace Kavo::Core
