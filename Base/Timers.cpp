#include "Base/Timers.h"

namespace Base {

struct Timers::Repeated {
    std::mutex Mutex;
    Action Call;
    TimeSpan Interval;
    TimeSpan Due;
    Key Timer;
    bool HasEnded = false;
};

// Far enough for everybody, and safe to add to any time.
static constexpr TimeSpan longest = TimeSpan::max() / 2;

Task<> Timers::Delay(const IClock& clock, TimeSpan duration, CancellationToken token) {
    if (token.IsCancelled()) {
        return FailedTask(std::make_exception_ptr(OperationCanceled()));
    }
    if (duration == TimeSpan::zero()) {
        return ReadyTask();
    }
    if (duration < TimeSpan::zero()) {
        // It does not hold the token, or it would stay for ever once nobody can cancel that.
        return [](Task<> cancelled) -> Task<> {
            co_await cancelled;
            throw OperationCanceled();
        }(UntilCancelled(std::move(token)));
    }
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
    repeated->Timer = timers->Add(repeated->Due, [weak = Weak<Timers>(timers), repeated] {
        // First, since the next call doesn't wait for this one.
        auto owner = weak.lock();
        if (owner && AddNext(owner, repeated)) {
            repeated->Call();
        }
    });
    return true;
}

// A device that slept for hours owes no calls for that time.
TimeSpan Timers::Next(TimeSpan due, TimeSpan interval) {
    std::lock_guard lock(_mutex);
    return due + interval * (std::max(_reached - due, TimeSpan::zero()) / interval + 1);
}

std::pair<TimeSpan, Timers::Action> Timers::TakeDue(TimeSpan until) {
    std::lock_guard lock(_mutex);
    if (_actions.empty() || _actions.begin()->first.first > until) {
        return {};
    }
    auto node = _actions.extract(_actions.begin());
    _reached = node.key().first;
    return {node.key().first, std::move(node.mapped())};
}

void Timers::RunWhenDue(const IClock& clock, void (*run)(Action action)) {
    std::unique_lock lock(_mutex);
    while (!_isStopped) {
        if (_actions.empty()) {
            _changed.wait(lock);
            continue;
        }
        _reached = clock.Elapsed();
        auto left = _actions.begin()->first.first - _reached;
        if (left > TimeSpan::zero()) {
            // This wait stands still while the device sleeps, the clock does not.
            _changed.wait_for(lock, std::min(left, Seconds(1)));
            continue;
        }
        auto action = std::move(_actions.begin()->second);
        _actions.erase(_actions.begin());
        lock.unlock();
        run(std::move(action));
        lock.lock();
    }
}

void Timers::Stop() {
    std::map<Key, Action> dropped;
    std::lock_guard lock(_mutex);
    _isStopped = true;
    dropped.swap(_actions);
    _changed.notify_all();
}

Timers::Key Timers::Add(TimeSpan due, Action action) {
    std::lock_guard lock(_mutex);
    Key key(due, _started++);
    if (!_isStopped) {
        _actions.emplace(key, std::move(action));
        if (_actions.begin()->first == key) {
            _changed.notify_all();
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
