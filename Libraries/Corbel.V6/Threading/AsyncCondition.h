#pragma once

#include "Base/AsyncQueue.h"

namespace Corbel::V6 {

using namespace Base;

// A signal that releases everybody who waits for it at that moment, and nobody later. Any thread may use it.
class AsyncAutoResetEvent {
public:
    // Ends as cancelled if the event is destroyed.
    Task<> Wait(CancellationToken token = {});
    void Complete() { Release(nullptr); }
    void Fail(const std::exception_ptr& exception) { Release(exception); }

private:
    void Release(const std::exception_ptr& exception);

    std::mutex _mutex;
    Base::Detail::WaiterQueue<void> _waiters;
};

// A gate. While it is open, Activation() ends at once, even with a cancelled token. Any thread may use it.
class AsyncCondition {
public:
    explicit AsyncCondition(bool isActive) : _isActive(isActive) {}

    bool Active() const;
    void Activate() { Open(nullptr); }
    // Opens the gate so that all waits get the exception, until Deactivate(). Does nothing if the gate is already open.
    void Fail(const std::exception_ptr& exception) { Open(exception); }
    void Deactivate();
    Task<> Activation(CancellationToken token = {});

private:
    void Open(const std::exception_ptr& exception);

    mutable std::mutex _mutex;
    bool _isActive;
    std::exception_ptr _exception;
    Base::Detail::WaiterQueue<void> _waiters;
};

}  // namespace Corbel::V6
