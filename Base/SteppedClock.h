#pragma once

#include <atomic>

#include "Base/Clock.h"

namespace Base {

class Timers;

// The clock of a stepped run: time moves only with Advance(), for everybody in this process.
class SteppedClock : public Object, public IClock, public IDelays {
public:
    explicit SteppedClock(UtcTime start);
    ~SteppedClock() override;

    // To be called before each frame. Waits until no work is open, first and again after each delay that is due. These
    // delays end on a worker thread, one after the other, with the clock at their time.
    void Advance(TimeSpan duration);

    UtcTime UtcNow() const override { return _start + Elapsed(); }
    TimeSpan Elapsed() const override { return _elapsed; }
    Task<> Delay(TimeSpan duration, CancellationToken token = {}) override;
    using IDelays::Every;
    Subscription Every(TimeSpan interval, std::function<void()> action) override;

private:
    const UtcTime _start;
    std::atomic<TimeSpan> _elapsed = TimeSpan::zero();
    Ref<Timers> _timers;
};

}  // namespace Base
