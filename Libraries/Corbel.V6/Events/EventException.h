#pragma once

#include <exception>
#include <functional>
#include <string>

namespace Corbel::V6 {

// An error as telemetry shows it.
struct EventException {
    std::string Code;  // short: "SSL", "Timeout", "DNS", "FailedToConnect", "Http code '503'", or the message
    std::string Full;
};

using EventExceptionFormatter = std::function<EventException(const std::exception_ptr& exception)>;

// Formats the root cause of the exception. If the exception stands for several attempts or errors, lists the root cause
// of each.
EventException FormatEventException(const std::exception_ptr& exception);

}  // namespace Corbel::V6
