/*
 * Owns the timers while they run, so they go on even if no caller keeps them.
 */
#pragma once

#include "Kavo/Core/TimerService/ITimerService.h"

namespace Kavo::Core {

class TimerService final : public Object, public ITimerService {
public:
    Ref<Timer> CreateTimer(std::string timerId, TimerType type, std::int64_t seconds) override;
    Ref<Timer> GetTimer(std::string_view timerId) const override;
    void RemoveTimer(std::string_view timerId, bool shouldExecuteOnComplete) override;

    void Created() override;
    void Dispose() override;

private:
    void Tick();

    std::vector<Ref<Timer>> _timers;  // the oldest first
    // Calls Tick() each frame for as long as it is held, from Created() to Dispose().
    Subscription _frames;
};

}  // namespace Kavo::Core
