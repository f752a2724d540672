#pragma once

#include <functional>

#include "Base/Cancellation.h"

namespace Corbel::V6 {

using namespace Base;

// Decides how often a whole connect or reconnect is tried: the session, and all attempts on both transports.
class ICorbelConnectRetryStrategy {
public:
    using Attempt = std::function<Task<>(CancellationToken token)>;

    virtual ~ICorbelConnectRetryStrategy() = default;
    // Completes with the first attempt that succeeds, or throws the reason why there are no more attempts.
    virtual Task<> Run(Attempt attempt, CancellationToken token) = 0;
};

// Lets a handler ask how long connecting has been tried, and end it.
class ICorbelConnectRetryContext {
public:
    virtual ~ICorbelConnectRetryContext() = default;
    virtual TimeSpan SpentTime() const = 0;
    // Allows no further attempt: if the current one fails, the run ends as cancelled.
    virtual void Cancel() = 0;
};

// Hears of each attempt to connect, and how connecting ended.
class ICorbelConnectRetryHandler {
public:
    virtual ~ICorbelConnectRetryHandler() = default;
    // Called before each attempt, including the first.
    virtual void OnRetry(ICorbelConnectRetryContext& context) = 0;
    virtual void OnSuccess() = 0;
    virtual void OnFailure(const std::exception_ptr& exception) = 0;
    virtual void OnCancelled() = 0;
};

}  // namespace Corbel::V6
