#pragma once

#include "Kavo/Core/ErrorHandling/IErrorHandler.h"

namespace Kavo::Core::AnnaloExtension {

using Annalo::LogTaskError;

// The message and the exception, at the level of the report.
void LogReport(const Logger& logger, const ReportableError& report);

}  // namespace Kavo::Core::AnnaloExtension
