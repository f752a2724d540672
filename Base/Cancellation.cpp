#include "Base/Cancellation.h"

#include <condition_variable>
#include <mutex>
#include <thread>

#include "Base/Clock.h"

namespace Base {

namespace Detail {

class CancellationState : public std::enable_shared_from_this<CancellationState> {
public:
    class Registration : public Subscription::Target {
    public:
        Registration(Ref<CancellationState> state, std::function<void()> callback, Weak<CancellationState> child = {})
            : _state(std::move(state)), _callback(std::move(callback)), _child(std::move(child)) {}
        void End() override { _state->Remove(*this); }

    private:
        friend class CancellationState;
        Ref<CancellationState> _state;
        std::function<void()> _callback;
        const Weak<CancellationState> _child;
        std::thread::id _runningOn;
    };

    // Registers this state as one of its parent's callbacks. The registration ends when the last token to this state is
    // gone.
    void Follow(CancellationState& parent) {
        auto cancel = [weak = weak_from_this()] {
            if (auto self = weak.lock()) {
                self->Cancel();
            }
        };
        _links.push_back(parent.Add(std::move(cancel), weak_from_this()));
    }

    bool IsCancelled() const { return _cancelled.load(std::memory_order_acquire); }

    Subscription Add(std::function<void()> callback, Weak<CancellationState> child = {}) {
        auto registration = std::make_shared<Registration>(shared_from_this(), std::move(callback), std::move(child));
        {
            std::lock_guard lock(_mutex);
            if (!IsCancelled()) {
                _registrations.push_back(registration);
                return Subscription(Ref<Subscription::Target>(std::move(registration)));
            }
        }
        registration->_callback();
        return {};
    }

    // Adds a callback that can't be removed. If the state goes without being cancelled, the callback is never called.
    void AddForGood(std::function<void()> callback) {
        auto registration = std::make_shared<Registration>(nullptr, std::move(callback));
        {
            std::lock_guard lock(_mutex);
            if (!IsCancelled()) {
                _registrations.push_back(std::move(registration));
                return;
            }
        }
        registration->_callback();
    }

    void Cancel() {
        auto self = shared_from_this();
        Mark();
        std::vector<std::exception_ptr> errors;
        std::unique_lock lock(_mutex);
        if (std::exchange(_isRunning, true)) {
            return;
        }
        while (!_registrations.empty()) {
            auto newest = std::move(_registrations.back());
            _registrations.pop_back();
            newest->_runningOn = std::this_thread::get_id();
            lock.unlock();
            try {
                newest->_callback();
            } catch (...) {
                errors.push_back(std::current_exception());
            }
            // Releases what the callback held, outside of the lock.
            newest->_callback = nullptr;
            lock.lock();
            newest->_runningOn = {};
            _callbackEnded.notify_all();
        }
        lock.unlock();
        ThrowAll(std::move(errors));
    }

private:
    // Marks this state and all that follow it as cancelled, before the first callback runs. Tokens don't ask the states
    // above them: they are read many times a frame, and some have dozens above them.
    void Mark() {
        std::vector<Ref<CancellationState>> children;
        {
            std::lock_guard lock(_mutex);
            if (_cancelled.exchange(true, std::memory_order_acq_rel)) {
                return;
            }
            for (const auto& registration : _registrations) {
                if (auto child = registration->_child.lock()) {
                    children.push_back(std::move(child));
                }
            }
        }
        for (const auto& child : children) {
            child->Mark();
        }
    }

    void Remove(Registration& registration) {
        std::function<void()> dropped;
        std::unique_lock lock(_mutex);
        auto found = std::find_if(_registrations.begin(), _registrations.end(),
                                  [&](const auto& candidate) { return candidate.get() == &registration; });
        if (found != _registrations.end()) {
            _registrations.erase(found);
            dropped = std::move(registration._callback);
            return;
        }
        if (registration._runningOn != std::this_thread::get_id()) {
            _callbackEnded.wait(lock, [&] { return registration._runningOn == std::thread::id(); });
        }
    }

    std::mutex _mutex;
    std::condition_variable _callbackEnded;
    std::vector<Ref<Registration>> _registrations;
    std::atomic<bool> _cancelled = false;
    bool _isRunning = false;  // whether Cancel() has begun to run the callbacks
    std::vector<Subscription> _links;
};

}  // namespace Detail

bool CancellationToken::IsCancelled() const {
    return _state && _state->IsCancelled();
}

void CancellationToken::ThrowIfCancelled() const {
    if (IsCancelled()) {
        throw OperationCanceled();
    }
}

Subscription CancellationToken::Register(std::function<void()> callback) const {
    if (!_state) {
        return {};
    }
    return _state->Add(std::move(callback));
}

CancellationSource::CancellationSource() : _state(std::make_shared<Detail::CancellationState>()) {}

CancellationSource::CancellationSource(std::vector<CancellationToken> parents) : CancellationSource() {
    for (const auto& parent : parents) {
        if (parent.CanBeCancelled()) {
            _state->Follow(*parent._state);
        }
    }
}

void CancellationSource::Cancel() {
    auto state = _state;
    state->Cancel();
}

static Task<> CancelWhenOver(Task<> delay, Weak<Detail::CancellationState> weak) {
    if (co_await Quietly(std::move(delay))) {
        if (auto state = weak.lock()) {
            state->Cancel();
        }
    }
}

// Ends the time limit of an earlier call, and returns the token for the wait of a new one.
CancellationToken CancellationSource::StartLimit() {
    auto limit = std::make_shared<CancellationSource>(Token());
    _limit = Subscription([limit] { limit->Cancel(); });
    return limit->Token();
}

void CancellationSource::CancelAfter(TimeSpan duration, Time time) {
    Forget(CancelWhenOver(Delay(ToSeconds(duration), StartLimit(), time), _state));
}

void CancellationSource::CancelAfter(TimeSpan duration, IDelays& delays) {
    Forget(CancelWhenOver(delays.Delay(duration, StartLimit()), _state));
}

Task<> UntilCancelled(CancellationToken token) {
    if (!token.CanBeCancelled()) {
        // Never destroyed, because that would continue the waiting coroutines while the process ends.
        static auto& never = *new CompletionSource<>();
        return never.Task();
    }
    auto source = std::make_shared<CompletionSource<>>();
    auto task = source->Task();
    token._state->AddForGood([source = std::move(source)] { source->TryComplete(); });
    return task;
}

}  // namespace Base
