/*
 * Passes one slot from hold to hold. Enter takes it if it is free and otherwise queues a waiter;
 * the end of a hold calls Free, which gives the slot to the oldest waiter or marks it free. The
 * mutex guards both the flag and the queue.
 */
#include "Base/AsyncLock.h"

namespace Base {

class AsyncLock::State : public std::enable_shared_from_this<State> {
public:
    Task<Hold> Enter(CancellationToken token) {
        Ref<CompletionSource<Hold>> waiter;
        {
            std::lock_guard lock(_mutex);
            if (_isTaken) {
                waiter = _waiters.Add();
            }
            _isTaken = true;
        }
        return waiter ? CancelledBy(waiter, std::move(token)) : ReadyTask(MakeHold());
    }

    std::optional<Hold> TryEnter() {
        std::lock_guard lock(_mutex);
        if (std::exchange(_isTaken, true)) {
            return std::nullopt;
        }
        return MakeHold();
    }

    void CancelWaiters() {
        // Declared before the guard, so the waiters are destroyed after the mutex is unlocked.
        Detail::WaiterQueue<Hold> waiters;
        std::lock_guard lock(_mutex);
        std::swap(waiters, _waiters);
    }

private:
    Hold MakeHold() {
        // The hold shares ownership of the state, so Free still finds its mutex and queue once the
        // lock is gone.
        return Hold(Subscription([self = shared_from_this()] { self->Free(); }));
    }

    void Free() {
        Ref<CompletionSource<Hold>> next;
        {
            std::lock_guard lock(_mutex);
            next = _waiters.Take();
            // Stays true during a handover, so no newcomer can take the slot before the waiter.
            _isTaken = next != nullptr;
        }
        // Runs without the mutex, because the waiter continues inside TryComplete and may enter or
        // free the lock again.
        if (next) {
            // If this waiter has been cancelled meanwhile, it refuses the hold, which then ends here and frees the slot
            // for the next waiter.
            next->TryComplete(MakeHold());
        }
    }

    std::mutex _mutex;
    Detail::WaiterQueue<Hold> _waiters;
    bool _isTaken = false;
};

AsyncLock::AsyncLock() : _state(std::make_shared<State>()) {}

AsyncLock::~AsyncLock() {
    _state->CancelWaiters();
}

Task<AsyncLock::Hold> AsyncLock::Enter(CancellationToken token) {
    if (token.IsCancelled()) {
        return FailedTask<Hold>(std::make_exception_ptr(OperationCanceled()));
    }
    return _state->Enter(std::move(token));
}

std::optional<AsyncLock::Hold> AsyncLock::TryEnter() {
    return _state->TryEnter();
}

}  // namespace Base
