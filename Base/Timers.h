#pragma once

#include <functional>
#include <map>
#include <mutex>
#include <utility>

#include "Base/Clock.h"

namespace Base {

// The waits of a clock, by due time and then by start. Whoever owns the clock takes out what is due and runs it on the
// workers, and calls Stop() when it goes: that cancels the waits.
class Timers : public std::enable_shared_from_this<Timers> {
public:
    using Action = std::function<void()>;

    Task<> Delay(const IClock& clock, TimeSpan duration, CancellationToken token);
    Subscription Every(const IClock& clock, TimeSpan interval, Action action);

    // The next action that is due by then, and its time; else an empty one.
    std::pair<TimeSpan, Action> TakeDue(TimeSpan until);
    // Calls `run` with each action when `clock` has reached its time, until Stop(). That has to be the SystemClock.
    void RunWhenDue(const IClock& clock, void (*run)(Action action));
    void Stop();

private:
    struct Repeated;
    using Key = std::pair<TimeSpan, std::uint64_t>;

    Key Add(TimeSpan due, Action action);
    void Remove(const Key& key);
    TimeSpan Next(TimeSpan due, TimeSpan interval);
    void SetAlarm(TimeSpan due) const;
    // False once its subscription has ended.
    static bool AddNext(const Ref<Timers>& timers, const Ref<Repeated>& repeated);

    std::mutex _mutex;
    std::map<Key, Action> _actions;
    std::uint64_t _started = 0;
    TimeSpan _reached = TimeSpan::zero();  // the time when actions were last taken out
    int _alarm = -1;                       // wakes RunWhenDue
    bool _isStopped = false;
};

}  // namespace Base
