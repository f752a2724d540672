#include "Kavo/Core/Logging/AnnaloExtension.h"

namespace Kavo::Core::AnnaloExtension {

void LogTaskError(const Logger& logger, const std::exception_ptr& exception) {
    if (IsCancellation(exception)) {
        return;
    }
    const auto* known = As<std::exception>(exception);
    logger.Error(known ? known->what() : "Unknown error", exception);
}

void LogReport(const Logger& logger, const ReportableError& report) {
    logger.Log(report.LogLevel == ErrorLevel::Error ? Annalo::LogLevel::Error : Annalo::LogLevel::Warn, report.Message,
               report.Exception);
}

}  // namespace Kavo::Core::AnnaloExtension
