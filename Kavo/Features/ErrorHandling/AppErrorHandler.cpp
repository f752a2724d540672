#include "Kavo/Features/ErrorHandling/AppErrorHandler.h"

#include "Kavo/Core/Logging/AnnaloExtension.h"

namespace Kavo::Features::ErrorHandling {

static const ClassLogger Log("AppErrorHandler");

void AppErrorHandler::Handle(const ReportableError& report) {
    AnnaloExtension::LogReport(Log, report);
    // Nobody awaits the reporter, which logs its own failures.
    (void)_reporter->ReportAsync(report);
}

void AppErrorHandler::Dispose() {
    if (ErrorHandler::Handler().get() == this) {
        ErrorHandler::SetHandler(nullptr);
    }
}

}  // namespace Kavo::Features::ErrorHandling
