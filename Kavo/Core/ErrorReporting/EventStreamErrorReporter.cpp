#include "Kavo/Core/ErrorReporting/EventStreamErrorReporter.h"

#include "Kavo/Core/Logging/AnnaloExtension.h"

namespace Kavo::Core {

static const ClassLogger Log("EventStreamErrorReporter");

// No coroutine: the report need not outlive the call.
Task<> EventStreamErrorReporter::ReportAsync(const ReportableError& report) {
    try {
        if (_policy->ShouldReportToQuib(report)) {
            Forget(_eventStream->SendAsync(CreateEvent(report)), this, &EventStreamErrorReporter::OnSendFailed);
        }
    } catch (...) {
        OnSendFailed(std::current_exception());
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

void EventStreamErrorReporter::OnSendFailed(const std::exception_ptr& error) {
    AnnaloExtension::LogTaskError(Log, error);
}

}  // namespace Kavo::Core
