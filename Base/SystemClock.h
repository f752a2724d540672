#pragma once

#include <thread>

#include "Base/Clock.h"

namespace Base {

class Timers;

// The time of this machine. Elapsed() goes on while the device sleeps.
class SystemClock : public Object, public IClock {
public:
    UtcTime UtcNow() const override;
    TimeSpan Elapsed() const override;
};

// Waits in real time. The waits end on a worker thread, or as cancelled when this object is destroyed.
class Delays : public Object, public IDelays {
public:
    Delays();
    ~Delays() override;

    Task<> Delay(TimeSpan duration, CancellationToken token = {}) override;
    using IDelays::Every;
    Subscription Every(TimeSpan interval, std::function<void()> action) override;

private:
    SystemClock _clock;
    Ref<Timers> _timers;
    std::thread _thread;
};

}  // namespace Base
