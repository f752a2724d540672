#pragma once

#include "Kavo/Core/ErrorHandling/IErrorHandler.h"

namespace Kavo::Core::AnnaloExtension {

using Annalo::LogTaskError;

// Logs the report's message and exception at its level.
void LogReport(const Logger& logger, const ReportableError& report);

}  // namespace Kavo::Core::AnnaloExtension
