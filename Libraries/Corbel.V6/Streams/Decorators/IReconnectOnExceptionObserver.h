#pragma once

#include <exception>
#include <functional>

namespace Corbel::V6 {

// Whether a connection that failed this way is worth a restart.
using RecoverableExceptionPredicate = std::function<bool(const std::exception_ptr& exception)>;

// Hears that a running connection broke, and that it runs again.
class IReconnectOnExceptionObserver {
public:
    virtual ~IReconnectOnExceptionObserver() = default;
    virtual void ConnectionInterrupted(const std::exception_ptr& exception) = 0;
    virtual void ConnectionRecovered() = 0;
};

}  // namespace Corbel::V6
