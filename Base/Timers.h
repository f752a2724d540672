#pragma once

#include <functional>
#include <map>
#include <mutex>
#include <utility>

#include "Base/Clock.h"

namespace Base {

// The waits of a clock, sorted by the time when they are due, then by their start. The owner of the clock takes out
// what is due and runs it on the workers. At the end it calls Stop(), which cancels the remaining waits.
class Timers : public std::enable_shared_from_this<Timers> {
public:
    using Action = std::function<void()>;

    Task<> Delay(const IClock& clock, TimeSpan duration, CancellationToken token);
    Subscription Every(const IClock& clock, TimeSpan interval, Action action);

    // Returns the next action that is due until then, and its time. Returns an empty action if there is none.
    std::pair<TimeSpan, Action> TakeDue(TimeSpan until);
    // Calls `run` with each action when `clock` has reached its time, until Stop(). `clock` has to be the SystemClock.
    void RunWhenDue(const IClock& clock, void (*run)(Action action));
    void Stop();

private:
    struct Repeated;
    using Key = std::pair<TimeSpan, std::uint64_t>;

    Key Add(TimeSpan due, Action action);
    void Remove(const Key& key);
    TimeSpan Next(TimeSpan due, TimeSpan interval);
    void SetAlarm(TimeSpan due) const;
    // Returns false if the subscription has ended.
    static bool AddNext(const Ref<Timers>& timers, const Ref<Repeated>& repeated);

    std::mutex _mutex;
    std::map<Key, Action> _actions;
    std::uint64_t _started = 0;
    TimeSpan _reached = TimeSpan::zero();  // the time when actions were last taken out
    int _alarm = -1;                       // wakes RunWhenDue
    bool _isStopped = false;
};

}  // namespace Base
