/*
 * Keeps a clock that stands still between calls of Advance, which runs due timers in turn on
 * workers.
 */
#include "Base/SteppedClock.h"

#include "Base/Threads.h"
#include "Base/Timers.h"

namespace Base {

SteppedClock::SteppedClock(UtcTime start) : _start(start), _timers(std::make_shared<Timers>()) {}

SteppedClock::~SteppedClock() {
    _timers->Stop();
}

void SteppedClock::Advance(TimeSpan duration) {
    auto end = Elapsed() + duration;
    Workers::WaitUntilQuiet();
    // With delays due at 10 and 30 ms, Advance(20ms) from 0 runs the first with the clock at 10,
    // then stops at 20.
    for (auto [due, action] = _timers->TakeDue(end); action; std::tie(due, action) = _timers->TakeDue(end)) {
        _elapsed = due;
        Workers::Post(std::move(action));
        Workers::WaitUntilQuiet();
    }
    _elapsed = end;
}

Task<> SteppedClock::Delay(TimeSpan duration, CancellationToken token) {
    return _timers->Delay(*this, duration, std::move(token));
}

Subscription SteppedClock::Every(TimeSpan interval, std::function<void()> action) {
    return _timers->Every(*this, interval, std::move(action));
}

}  // namespace Base
