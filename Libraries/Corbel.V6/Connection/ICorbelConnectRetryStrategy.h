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
    // Ends with the first attempt that succeeds, or with what ended the trying.
    virtual Task<> Run(Attempt attempt, CancellationToken token) = 0;
};

// One run of a strategy, for the handler that follows it.
class ICorbelConnectRetryContext {
public:
    virtual ~ICorbelConnectRetryContext() = default;
    virtual TimeSpan SpentTime() const = 0;
    // The run ends as cancelled once the attempt that runs has failed.
    virtual void Cancel() = 0;
};

// Hears how a run goes.
class ICorbelConnectRetryHandler {
public:
    virtual ~ICorbelConnectRetryHandler() = default;
    // Before each attempt, the first one too.
    virtual void OnRetry(ICorbelConnectRetryContext& context) = 0;
    virtual void OnSuccess() = 0;
    virtual void OnFailure(const std::exception_ptr& exception) = 0;
    virtual void OnCancelled() = 0;
};

}  // namespace Corbel::V6
