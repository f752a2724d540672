#include "Kavo/Core/ErrorReporting/EventStreamErrorReporter.h"

namespace Kavo::Core {

static const ClassLogger Log("EventStreamErrorReporter");

// Not a coroutine, because `report` may be gone after the call.
Task<> EventStreamErrorReporter::ReportAsync(const ReportableError& report) {
    try {
        if (_policy->ShouldReportToQuib(report)) {
            Forget(_eventStream->SendAsync(CreateEvent(report)), Log, {});
        }
    } catch (...) {
        LogTaskError(Log, std::current_exception());
    }
    return ReadyTask();
}

Ref<ClientErrorEvent> EventStreamErrorReporter::CreateEvent(const ReportableError& report) const {
    auto event = std::make_shared<ClientErrorEvent>();
    event->EventType = "error";
    event->ErrorCode = report.ErrorCode;
    event->Message = report.Message;
    if (report.Exception) {
        event->Exception = Describe(report.Exception);
    }
    event->Domain = Enums::Name(report.Domain);
    event->PlayerSeed = _context->PlayerSeed();
    event->BuildNumber = _context->BuildNumber();
    event->IsDevBuild = _context->IsDevBuild();
    return event;
}

}  // namespace Kavo::Core
