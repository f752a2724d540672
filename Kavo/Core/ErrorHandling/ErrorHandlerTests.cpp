/*
 * Checks ErrorHandler and LogTaskError by the log lines they leave. The fixture captures the log
 * in _log, and HandleBy installs a Handler that passes each report on to a lambda of the test;
 * without that call, reports go straight to the log. The handler is static state that outlives a
 * test, so the fixture takes it away again at the end.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/Logging/AnnaloExtension.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using testing::ElementsAre;

namespace {

// Hands reports to a function of the test.
class Handler : public IErrorHandler {
public:
    explicit Handler(std::function<void(const ReportableError&)> handle) : _handle(std::move(handle)) {}
    void Handle(const ReportableError& report) override { _handle(report); }

private:
    std::function<void(const ReportableError&)> _handle;
};

class ErrorHandlerTests : public testing::Test {
protected:
    // Otherwise a later test could report to a lambda that refers to variables of a test that has
    // ended.
    ~ErrorHandlerTests() override { ErrorHandler::SetHandler(nullptr); }
    void HandleBy(std::function<void(const ReportableError&)> handle) {
        ErrorHandler::SetHandler(std::make_shared<Handler>(std::move(handle)));
    }
    Annalo::CapturedLog _log;
};

}  // namespace

TEST_F(ErrorHandlerTests, LogsWhatNobodyHandles) {
    ErrorHandler::Report(Errors::Infrastructure::Http::RetryAfterStatusWarning, "Once more.");
    ErrorHandler::Report(Errors::App::StartFailedError, "No start.", std::make_exception_ptr(IoError("Disk full.")));
    EXPECT_THAT(_log.Lines(), ElementsAre("WARN |ErrorHandler|Once more.",
                                          "ERROR|ErrorHandler|No start. --> IOException : Disk full."));
}

TEST_F(ErrorHandlerTests, AReportInsideAReportIsOnlyLogged) {
    std::vector<std::int32_t> handled;
    HandleBy([&](const ReportableError& report) {
        handled.push_back(report.ErrorCode);
        ErrorHandler::Report(Errors::Infrastructure::StateStore::OpenFailedError, "The store can't open.");
    });
    ErrorHandler::Report(Errors::Infrastructure::StateStore::OpenFailedError, "The store can't open.");
    // The second report shows that the nesting ends with the first: it reaches the handler again,
    // so both log lines come from inside the lambda and "Nor write." is in neither.
    ErrorHandler::Report(Errors::Infrastructure::StateStore::WriteFailedError, "Nor write.");
    EXPECT_THAT(handled, ElementsAre(10002301, 10002303));
    EXPECT_THAT(_log.Lines(),
                ElementsAre("ERROR|ErrorHandler|The store can't open.", "ERROR|ErrorHandler|The store can't open."));
}

TEST_F(ErrorHandlerTests, AFailingHandlerCostsNobodyTheReport) {
    HandleBy([](const ReportableError&) { throw InvalidOperationError("No handler today."); });
    ErrorHandler::Report(Errors::Flow::StepFailedError, "A step failed.");
    // The handler's failure is logged first, then the report itself, which would be lost
    // otherwise.
    EXPECT_THAT(_log.Lines(), ElementsAre("ERROR|ErrorHandler|The error handler failed. --> "
                                          "InvalidOperationException : No handler today.",
                                          "ERROR|ErrorHandler|A step failed."));
}

TEST_F(ErrorHandlerTests, TasksThatNobodyAwaitsLogErrorsButNoCancellations) {
    const auto log = LogManager::Default()->GetLogger("Tests");
    // DestroyedError counts as a cancellation here and leaves no line; the timeout does.
    AnnaloExtension::LogTaskError(log, std::make_exception_ptr(DestroyedError()));
    AnnaloExtension::LogTaskError(log, std::make_exception_ptr(TimeoutError("Too late.")));
    EXPECT_THAT(_log.Lines(), ElementsAre("ERROR|Tests|Too late. --> TimeoutException : Too late."));
}

}  // namespace Kavo::Core
