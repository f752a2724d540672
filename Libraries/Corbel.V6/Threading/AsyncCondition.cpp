/*
 * Lets coroutines wait for a signal or at a gate without blocking a thread. Each wait puts a
 * waiter into a queue under the mutex. A release swaps the whole queue out under the mutex but
 * ends the waiters after unlocking, because a released coroutine may go on at once in this thread
 * and need the same mutex again.
 */
#include "Libraries/Corbel.V6/Threading/AsyncCondition.h"

namespace Corbel::V6 {

using Waiters = Base::Detail::WaiterQueue<void>;

static void End(Waiters waiters, const std::exception_ptr& exception) {
    // Uses the Try forms because a waiter may already have ended by cancellation.
    while (auto waiter = waiters.Take()) {
        if (exception) {
            waiter->TryFail(exception);
        } else {
            waiter->TryComplete();
        }
    }
}

Task<> AsyncAutoResetEvent::Wait(CancellationToken token) {
    if (token.IsCancelled()) {
        return FailedTask(std::make_exception_ptr(OperationCanceled()));
    }
    std::unique_lock lock(_mutex);
    auto waiter = _waiters.Add();
    lock.unlock();
    return CancelledBy(waiter, std::move(token));
}

void AsyncAutoResetEvent::Release(const std::exception_ptr& exception) {
    Waiters waiters;
    {
        std::lock_guard lock(_mutex);
        std::swap(waiters, _waiters);
    }
    // Whoever waits again during this call lands in the fresh queue and isn't released twice.
    End(std::move(waiters), exception);
}

bool AsyncCondition::Active() const {
    std::lock_guard lock(_mutex);
    return _isActive;
}

void AsyncCondition::Open(const std::exception_ptr& exception) {
    Waiters waiters;
    {
        std::lock_guard lock(_mutex);
        if (_isActive) {
            return;
        }
        _isActive = true;
        _exception = exception;
        std::swap(waiters, _waiters);
    }
    End(std::move(waiters), exception);
}

void AsyncCondition::Deactivate() {
    std::lock_guard lock(_mutex);
    // Those already waiting stay in the queue until the next opening.
    _isActive = false;
    _exception = nullptr;
}

Task<> AsyncCondition::Activation(CancellationToken token) {
    std::unique_lock lock(_mutex);
    if (_isActive) {
        return _exception ? FailedTask(_exception) : ReadyTask();
    }
    if (token.IsCancelled()) {
        return FailedTask(std::make_exception_ptr(OperationCanceled()));
    }
    auto waiter = _waiters.Add();
    lock.unlock();
    return CancelledBy(waiter, std::move(token));
}

}  // namespace Corbel::V6
