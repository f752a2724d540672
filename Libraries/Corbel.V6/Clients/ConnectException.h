#pragma once

#include "Libraries/Corbel.V6/Connection/ConnectionExceptions.h"
#include "Libraries/Corbel.V6/Events/EventException.h"

namespace Corbel::V6 {

// Wraps the error of a failed attempt to connect, so that telemetry can tell at which step it failed.
class ConnectException : public Exception {
public:
    explicit ConnectException(std::exception_ptr cause) : Exception("Connect failed", std::move(cause)) {}
    const char* TypeName() const noexcept override { return "ConnectException"; }
};

// A step of connecting, and how to recognise that it has failed.
struct ConnectStep {
    std::string Name;
    bool (*HasFailedWith)(const std::exception_ptr& failure);
};

template <class... TExceptions>
bool IsAny(const std::exception_ptr& failure) {
    return (As<TExceptions>(failure) || ...);
}

// Puts the step at which connecting failed before the error's code: "Matching (Http code '503')". Each kind of client
// names the steps that come before authorization.
EventExceptionFormatter FormatterWithConnectSteps(std::vector<ConnectStep> steps);

}  // namespace Corbel::V6
