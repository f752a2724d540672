#pragma once

#include <deque>
#include <mutex>

#include "Base/Cancellation.h"
#include "Base/Task.h"

namespace Base {

namespace Detail {

// The callers that wait for a slot or an item, oldest first. Its owner's mutex guards it.
template <class T>
class WaiterQueue {
public:
    Ref<CompletionSource<T>> Add() {
        std::erase_if(_sources, [](const auto& source) { return source->IsFinished(); });
        return _sources.emplace_back(std::make_shared<CompletionSource<T>>());
    }
    // Null when nobody waits.
    Ref<CompletionSource<T>> Take() {
        if (_sources.empty()) {
            return nullptr;
        }
        auto oldest = std::move(_sources.front());
        _sources.pop_front();
        return oldest;
    }

private:
    std::deque<Ref<CompletionSource<T>>> _sources;
};

}  // namespace Detail

// Passes items in order to those who pop them. Any thread may use it. A Pop() that waits continues inside Push().
template <class T>
class AsyncQueue {
public:
    // False once the queue is closed.
    bool Push(T item) {
        while (true) {
            Ref<CompletionSource<T>> waiter;
            {
                std::lock_guard lock(_mutex);
                if (_closed) {
                    return false;
                }
                waiter = _waiters.Take();
                if (!waiter) {
                    _items.push_back(std::move(item));
                    return true;
                }
            }
            // If this waiter has been cancelled meanwhile, it refuses the item, which is then still here for the next
            // one.
            if (waiter->TryComplete(std::move(item))) {
                return true;
            }
        }
    }

    // A cancelled wait takes nothing.
    Task<T> Pop(CancellationToken token = {}) {
        if (token.IsCancelled()) {
            return FailedTask<T>(std::make_exception_ptr(OperationCanceled()));
        }
        std::unique_lock lock(_mutex);
        if (!_items.empty()) {
            auto item = std::move(_items.front());
            _items.pop_front();
            lock.unlock();
            return ReadyTask(std::move(item));
        }
        if (_closed) {
            return FailedTask<T>(_closed);
        }
        auto waiter = _waiters.Add();
        lock.unlock();
        return CancelledBy(waiter, std::move(token));
    }

    std::optional<T> TryPop() {
        std::lock_guard lock(_mutex);
        if (_items.empty()) {
            return std::nullopt;
        }
        std::optional<T> item(std::move(_items.front()));
        _items.pop_front();
        return item;
    }

    // What is queued is still delivered, then every Pop throws this error. The first call counts.
    void Close(std::exception_ptr error = std::make_exception_ptr(OperationCanceled("The queue is closed."))) {
        Detail::WaiterQueue<T> waiters;
        {
            std::lock_guard lock(_mutex);
            if (_closed) {
                return;
            }
            _closed = error;
            std::swap(waiters, _waiters);
        }
        while (auto waiter = waiters.Take()) {
            waiter->TryFail(error);
        }
    }

private:
    std::mutex _mutex;
    std::deque<T> _items;
    Detail::WaiterQueue<T> _waiters;
    std::exception_ptr _closed;
};

}  // namespace Base
