/*
 * Gives the machine's time and runs timed waits on a thread that lives as long as its Delays
 * object.
 */
#include "Base/SystemClock.h"

#include <time.h>

#include "Base/Threads.h"
#include "Base/Timers.h"

namespace Base {

UtcTime SystemClock::UtcNow() const {
    return std::chrono::floor<TimeSpan>(std::chrono::system_clock::now());
}

TimeSpan SystemClock::Elapsed() const {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    // Nanoseconds become ticks of 100, rounded down: 1,550 gives 15.
    return std::chrono::seconds(now.tv_sec) + TimeSpan(now.tv_nsec / 100);
}

Delays::Delays()
    : _timers(std::make_shared<Timers>()),
      _thread([this, timers = _timers] { timers->RunWhenDue(_clock, Workers::Post); }) {}

Delays::~Delays() {
    // The thread reads _clock through this, so it must be stopped and joined before the members
    // go.
    _timers->Stop();
    _thread.join();
}

Task<> Delays::Delay(TimeSpan duration, CancellationToken token) {
    return _timers->Delay(_clock, duration, std::move(token));
}

Subscription Delays::Every(TimeSpan interval, std::function<void()> action) {
    return _timers->Every(_clock, interval, std::move(action));
}

}  // namespace Base
