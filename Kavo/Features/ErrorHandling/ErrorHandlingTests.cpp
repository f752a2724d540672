/*
 * Checks that reports reach the reporter only between the build and the disposal of a scope, and
 * that the configuration publishes restored, local and cleared rules. A fake reporter collects
 * error codes, and a captured log shows which logger wrote each line.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/Testing/TestTree.h"
#include "Kavo/Features/Cards/ICardsSender.h"
#include "Kavo/Features/ErrorHandling/AppErrorHandler.h"
#include "Kavo/Features/ErrorHandling/ErrorHandlingInstaller.h"
#include "Kavo/Features/ErrorHandling/ErrorReportingFeatureConfiguration.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::ErrorHandling {

using testing::ElementsAre;
using testing::StartsWith;

namespace {

class Reporter final : public Object, public IErrorReporter {
public:
    Task<> ReportAsync(const ReportableError& report) override {
        Codes.push_back(report.ErrorCode);
        return ReadyTask();
    }
    std::vector<std::int32_t> Codes;
};

}  // namespace

TEST(ErrorHandlingTests, ReportsAreLoggedAndToldWhileTheScopeLives) {
    const auto reporter = Make<Reporter>();
    const Annalo::CapturedLog log;
    constexpr auto error = Errors::Settings::SendLogsFailedWarning;
    {
        ContainerBuilder builder;
        builder.RegisterInstance(reporter).As<IErrorReporter>();
        builder.Install<ErrorHandlingInstaller>();
        const auto scope = builder.Build();
        ErrorHandler::Report(error, "No card");
        scope->Dispose();
    }
    // The handler has taken itself out by now, so this report is logged under ErrorHandler instead
    // of AppErrorHandler, and the reporter keeps its single code.
    ErrorHandler::Report(error, "No card");
    EXPECT_THAT(reporter->Codes, ElementsAre(error.Value));
    EXPECT_THAT(log.Lines(),
                ElementsAre(StartsWith("WARN |AppErrorHandler|No card"), StartsWith("WARN |ErrorHandler|No card")));
}

TEST(ErrorHandlingTests, TheServersRulesHoldFromTheStart) {
    const auto configuration = Make<ErrorReportingFeatureConfiguration>();
    EXPECT_FALSE(configuration->Current());
    configuration->Restore(Json::Parse(R"({"eventsWithLogsSending": ["login"]})"));
    EXPECT_THAT(configuration->Current()->EventsWithLogsSending, ElementsAre("login"));
    configuration->ApplyLocal({.ErrorsWithLogsSending = {7}});
    EXPECT_THAT(configuration->Current()->ErrorsWithLogsSending, ElementsAre(7));
    configuration->ClearData();
    // Current() returns what Publish stored last, and Publish runs on Restore or on a change. The
    // change is signalled here before the test expects the rules to be gone.
    configuration->NotifyChanged();
    EXPECT_FALSE(configuration->Current());
}

}  // namespace Kavo::Features::ErrorHandling
