#pragma once

#include "Kavo/Core/ErrorHandling/IErrorHandler.h"

namespace Kavo::Core::AnnaloExtension {

// For the failure of a task that nobody awaits. A cancellation is no failure.
void LogTaskError(const Logger& logger, const std::exception_ptr& exception);

// The message and the exception, at the level of the report.
void LogReport(const Logger& logger, const ReportableError& report);

}  // namespace Kavo::Core::AnnaloExtension
