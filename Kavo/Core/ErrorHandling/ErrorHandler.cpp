/*
 * Hands a reported error to the installed handler, and logs it instead when there is none, when
 * the handler throws, or when the report comes from within the handler.
 */
#include "Kavo/Core/ErrorHandling/ErrorHandler.h"

#include "Kavo/Core/Logging/AnnaloExtension.h"

namespace Kavo::Core {

static const ClassLogger Log("ErrorHandler");

// Never destroyed: threads may report until the very end.
static std::atomic<Ref<IErrorHandler>>& Installed() {
    static auto& installed = *new std::atomic<Ref<IErrorHandler>>();
    return installed;
}

void ErrorHandler::Report(Error error, std::string message, std::exception_ptr exception) noexcept {
    // One flag per thread: an error reported while this thread's handler runs goes to the log,
    // instead of calling the handler again without end.
    static thread_local bool isReporting = false;
    const ReportableError report{error.Value, error.Domain, error.LogLevel, std::move(message), std::move(exception)};
    if (!isReporting) {
        // This copy keeps the handler alive even if SetHandler() replaces it meanwhile.
        if (const auto handler = Handler()) {
            isReporting = true;
            try {
                handler->Handle(report);
                isReporting = false;
                return;
            } catch (...) {
                isReporting = false;
                Log->Error("The error handler failed.", std::current_exception());
            }
        }
    }
    AnnaloExtension::LogReport(Log, report);
}

void ErrorHandler::SetHandler(Ref<IErrorHandler> handler) {
    Installed() = std::move(handler);
}

Ref<IErrorHandler> ErrorHandler::Handler() {
    return Installed();
}

}  // namespace Kavo::Core
