#pragma once

#include "Libraries/Corbel.V6/Connection/ConnectionExceptions.h"
#include "Libraries/Corbel.V6/Events/EventException.h"

namespace Corbel::V6 {

// A failed attempt to connect, on its way to telemetry. The cause is the failure.
class ConnectException : public Exception {
public:
    explicit ConnectException(std::exception_ptr cause) : Exception("Connect failed", std::move(cause)) {}
    const char* TypeName() const noexcept override { return "ConnectException"; }
};

// A step of connecting, and whether a failure is its.
struct ConnectStep {
    std::string Name;
    bool (*HasFailedWith)(const std::exception_ptr& failure);
};

template <class... TExceptions>
bool IsAny(const std::exception_ptr& failure) {
    return (As<TExceptions>(failure) || ...);
}

// Says at which step a connect failed: "Matching (Http code '503')". The steps before the connection are the client's
// own.
EventExceptionFormatter FormatterWithConnectSteps(std::vector<ConnectStep> steps);

}  // namespace Corbel::V6
