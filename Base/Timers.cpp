/*
 * Runs actions at given times, for single waits and for repeated calls. Delay and Every both put
 * an entry into `_actions` through Add; either TakeDue hands it to a caller, or the thread in
 * RunWhenDue sleeps on a timerfd and passes it on. `_mutex` guards the shared state, but is free
 * while an action runs or is dropped, because both may come back to Add or Remove.
 */
#include "Base/Timers.h"

#include <sys/timerfd.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>

namespace Base {

// Shared by the subscription and its pending timer. `Mutex` is taken before the `_mutex` of
// Timers, in AddNext as in the subscription's end; the opposite order could deadlock.
struct Timers::Repeated {
    std::mutex Mutex;
    Action Call;
    TimeSpan Interval;
    TimeSpan Due;
    Key Timer;
    bool HasEnded = false;
};

// Longer than anybody waits, and safe to add to any time.
static constexpr TimeSpan longest = TimeSpan::max() / 2;

Task<> Timers::Delay(const IClock& clock, TimeSpan duration, CancellationToken token) {
    if (token.IsCancelled()) {
        return FailedTask(std::make_exception_ptr(OperationCanceled()));
    }
    if (duration == TimeSpan::zero()) {
        return ReadyTask();
    }
    if (duration < TimeSpan::zero()) {
        // Doesn't hold the token, so that the wait ends when nobody can cancel it any more.
        return [](Task<> cancelled) -> Task<> {
            co_await cancelled;
            throw OperationCanceled();
        }(UntilCancelled(std::move(token)));
    }
    // Takes everything as parameters, which live in the coroutine's frame; captures would die with
    // the lambda object.
    return [](Ref<Timers> timers, TimeSpan due, CancellationToken cancelled) -> Task<> {
        // The timer alone owns the source, so that Stop() ends the wait.
        auto source = std::make_shared<CompletionSource<>>();
        auto over = CancelledBy(source, std::move(cancelled));
        auto key = timers->Add(due, [source = std::move(source)] { source->TryComplete(); });
        Subscription removing([timers = std::move(timers), key] { timers->Remove(key); });
        co_await over;
    }(shared_from_this(), clock.Elapsed() + std::min(duration, longest), std::move(token));
}

Subscription Timers::Every(const IClock& clock, TimeSpan interval, Action action) {
    if (interval <= TimeSpan::zero()) {
        throw ArgumentError("interval", "An interval is longer than nothing.");
    }
    auto repeated = std::make_shared<Repeated>();
    repeated->Call = std::move(action);
    repeated->Interval = std::min(interval, longest);
    repeated->Due = clock.Elapsed();
    auto timers = shared_from_this();
    AddNext(timers, repeated);
    // Under the lock, the end comes either before AddNext looks at `HasEnded` or after it has
    // stored the new key, so no timer stays behind. A call that is already running isn't waited
    // for.
    return Subscription([timers, repeated] {
        std::lock_guard lock(repeated->Mutex);
        repeated->HasEnded = true;
        timers->Remove(repeated->Timer);
    });
}

bool Timers::AddNext(const Ref<Timers>& timers, const Ref<Repeated>& repeated) {
    std::lock_guard lock(repeated->Mutex);
    if (repeated->HasEnded) {
        return false;
    }
    repeated->Due = timers->Next(repeated->Due, repeated->Interval);
    // A strong reference would make a cycle, as the action lies in the map of Timers itself.
    repeated->Timer = timers->Add(repeated->Due, [weak = Weak<Timers>(timers), repeated] {
        // Sets the next timer first, because the next call doesn't wait for this one.
        auto owner = weak.lock();
        if (owner && AddNext(owner, repeated)) {
            repeated->Call();
        }
    });
    return true;
}

// Skips the calls that were due while the device slept.
TimeSpan Timers::Next(TimeSpan due, TimeSpan interval) {
    std::lock_guard lock(_mutex);
    // Keeps the rhythm: due at 10 with an interval of 3 and 17 reached, 7 / 3 + 1 = 3 intervals
    // lead to 19.
    return due + interval * (std::max(_reached - due, TimeSpan::zero()) / interval + 1);
}

std::pair<TimeSpan, Timers::Action> Timers::TakeDue(TimeSpan until) {
    std::lock_guard lock(_mutex);
    if (_actions.empty() || _actions.begin()->first.first > until) {
        return {};
    }
    auto node = _actions.extract(_actions.begin());
    // Takes the action's own time, not `until`, so that a repeated call loses no turn when the
    // caller steps far ahead.
    _reached = node.key().first;
    return {node.key().first, std::move(node.mapped())};
}

// Wakes the thread at the first timer's time, so that it sleeps until there is something to do. A condition variable
// won't do, because its time stands still while the device sleeps.
void Timers::SetAlarm(TimeSpan due) const {
    if (_alarm < 0) {
        return;
    }
    // Zero would disarm the timer, so Stop() gets 1 ns, which is long past. The upper limit keeps
    // the factor of 100 from ticks to nanoseconds from overflowing; waking too early only costs
    // RunWhenDue another turn.
    auto nanoseconds = std::max(std::chrono::nanoseconds(1), std::chrono::nanoseconds(std::min(due, longest / 100)));
    auto seconds = std::chrono::duration_cast<std::chrono::seconds>(nanoseconds);
    itimerspec time{.it_value = {.tv_sec = seconds.count(), .tv_nsec = (nanoseconds - seconds).count()}};
    ::timerfd_settime(_alarm, TFD_TIMER_ABSTIME, &time, nullptr);
}

void Timers::RunWhenDue(const IClock& clock, void (*run)(Action action)) {
    std::unique_lock lock(_mutex);
    _alarm = ::timerfd_create(CLOCK_BOOTTIME, TFD_CLOEXEC);
    if (_alarm < 0) {
        throw IoError("There is no timer: " + std::generic_category().message(errno));
    }
    while (!_isStopped) {
        _reached = clock.Elapsed();
        auto due = _actions.empty() ? longest : _actions.begin()->first.first;
        if (due > _reached) {
            // Set before unlocking: an earlier timer added from here on moves the alarm, and
            // read() returns even if it rang before the call.
            SetAlarm(due);
            lock.unlock();
            std::uint64_t rung = 0;
            [[maybe_unused]] auto size = ::read(_alarm, &rung, sizeof(rung));
            lock.lock();
            continue;
        }
        auto action = std::move(_actions.begin()->second);
        _actions.erase(_actions.begin());
        lock.unlock();
        run(std::move(action));
        lock.lock();
    }
    ::close(std::exchange(_alarm, -1));
}

void Timers::Stop() {
    // Declared before the lock, so destroyed after its release: dropping an action ends its wait,
    // which then calls Remove.
    std::map<Key, Action> dropped;
    std::lock_guard lock(_mutex);
    _isStopped = true;
    dropped.swap(_actions);
    SetAlarm(TimeSpan::zero());
}

Timers::Key Timers::Add(TimeSpan due, Action action) {
    std::lock_guard lock(_mutex);
    Key key(due, _started++);
    if (!_isStopped) {
        _actions.emplace(key, std::move(action));
        if (_actions.begin()->first == key) {
            SetAlarm(key.first);
        }
    }
    return key;
}

void Timers::Remove(const Key& key) {
    decltype(_actions)::node_type removed;
    std::lock_guard lock(_mutex);
    removed = _actions.extract(key);
}

}  // namespace Base
