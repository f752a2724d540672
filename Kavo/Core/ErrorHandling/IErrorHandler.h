/*
 * Declares the record of one report and the interface that takes it; Handle gets a reference, so a
 * handler that keeps the report must copy it.
 */
#pragma once

#include "Kavo/Core/ErrorHandling/Errors.h"

namespace Kavo::Core {

struct ReportableError {
    std::int32_t ErrorCode = 0;
    Core::Domain Domain = Core::Domain::Core;
    ErrorLevel LogLevel = ErrorLevel::Error;
    std::string Message;
    std::exception_ptr Exception;
};

// Called on the thread that reports.
class IErrorHandler {
public:
    virtual ~IErrorHandler() = default;
    virtual void Handle(const ReportableError& report) = 0;
};

}  // namespace Kavo::Core
