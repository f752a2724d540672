#include <gmock/gmock.h>

#include "Base/SteppedClock.h"
#include "Kavo/Core/Analytics/AnalyticsEvent.h"
#include "Kavo/Core/ErrorReporting/EventStreamErrorReporter.h"
#include "Kavo/Core/ErrorReporting/QuibLogsAttacherDecorator.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using EventStream::TypedEventBase;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Keeps what is sent.
struct Stream : EventStream::ITypedHalcyEventStream {
    Task<> SendAsync(Ref<TypedEventBase> event) override { return Keep("default", std::move(event)); }
    Task<> SendAuthorizedAsync(Ref<TypedEventBase> event) override { return Keep("authorized", std::move(event)); }
    Task<> SendUnauthorizedAsync(Ref<TypedEventBase> event) override { return Keep("nobody", std::move(event)); }
    Task<bool> FlushAsync() override { return ReadyTask(true); }
    void Dispose() override { ++Disposals; }

    Task<> Keep(std::string user, Ref<TypedEventBase> event) {
        if (IsBroken) {
            throw IoError("The stream is broken.");
        }
        const auto json = event->ToJson();
        const auto& id = json.at("log_id");
        Sent.push_back(user + " " + (id.is_null() ? "-" : std::string(id.as_string())));
        Events.push_back(std::move(event));
        return ReadyTask();
    }
    std::vector<std::string> Sent;
    std::vector<Ref<TypedEventBase>> Events;
    int Disposals = 0;
    bool IsBroken = false;
};

struct Configuration : IErrorReportingConfiguration {
    Ref<const ErrorReportingConfig> Current() const override { return Rules; }
    void Read(std::string_view json) {
        Rules = std::make_shared<const ErrorReportingConfig>(Json::Read<ErrorReportingConfig>(json));
    }
    Ref<const ErrorReportingConfig> Rules;
};

struct Seed : IUserSegmentSeed {
    int Value() override { throw IoError("A report must not read the store."); }
    int KnownValue() const noexcept override { return Known; }
    int Known = 0;
};

struct Context : IAnalyticsContext {
    std::string SessionId() const override { return "session"; }
    std::string FunnelId() const override { return "funnel"; }
    std::int32_t BuildNumber() const override { return 1234; }
    bool IsDevBuild() const override { return false; }
    std::int32_t PlayerSeed() const override { return 29; }
    std::optional<std::string> Branch() const override { return {}; }
    std::optional<std::string> VcsRevision() const override { return {}; }
    std::string Platform() const override { return "android"; }
    std::string Environment() const override { return "internal"; }
};

struct Uploads : IQuibLogsAttachSender {
    Task<std::int32_t> SendLogsAsync(std::string source, CancellationToken token) override {
        Sources.push_back(std::move(source));
        return CancelledBy(Answer, std::move(token));
    }
    std::vector<std::string> Sources;
    Ref<CompletionSource<std::int32_t>> Answer = std::make_shared<CompletionSource<std::int32_t>>();
};

ReportableError ReportOf(Error error, std::string message) {
    return {error.Value, error.Domain, error.LogLevel, std::move(message), nullptr};
}

class ErrorReportingTests : public testing::Test {
protected:
    Ref<TypedEventBase> EventOf(std::string name) {
        auto event = std::make_shared<AnalyticsEvent>();
        event->EventName = std::move(name);
        return event;
    }
    Ref<TypedEventBase> EventOf(Error error) {
        auto event = std::make_shared<ClientErrorEvent>();
        event->ErrorCode = error.Value;
        return event;
    }

    Ref<Stream> _stream = std::make_shared<Stream>();
    Ref<Configuration> _configuration = std::make_shared<Configuration>();
    Ref<Seed> _seed = std::make_shared<Seed>();
    Ref<Uploads> _uploads = std::make_shared<Uploads>();
    Ref<ErrorReportingPolicy> _policy = std::make_shared<ErrorReportingPolicy>(_configuration, _seed);
    Ref<SteppedClock> _clock = Make<SteppedClock>(UtcTime(Seconds(1'767'600'000)));
    Ref<QuibLogsAttacherDecorator> _attacher = Make<QuibLogsAttacherDecorator>(
        _stream, [this]() -> Ref<IQuibLogsAttachSender> { return _uploads; }, _configuration, _clock);
};

}  // namespace

TEST_F(ErrorReportingTests, SamplesPlayersByTheirSeed) {
    const auto corrupt = ReportOf(Errors::Infrastructure::StateStore::CorruptDatabaseError, "Damaged");
    const auto timeout = ReportOf(Errors::Payments::PurchaseFailedError, "The store: timeout");
    const auto refused = ReportOf(Errors::Payments::PurchaseFailedError, "The store: Timeout refused");
    EXPECT_TRUE(_policy->ShouldReportToQuib(corrupt));
    _configuration->Read(R"({
        "errorPercentage": [{"error": 10002302, "percentage": 30.5}, {"error": 10002302, "percentage": 100}],
        "errorMessageFilters": [
            {"error": 30200002, "message": "timeout", "percentage": 0},
            {"error": 30200002, "message": "", "percentage": 0},
            {"error": 10002302, "message": "x"}
        ]
    })");
    for (const auto& [seed, reports] : {std::pair(0, true), {30, true}, {31, false}, {99, false}}) {
        _seed->Known = seed;
        EXPECT_EQ(_policy->ShouldReportToQuib(corrupt), reports) << seed;
        EXPECT_FALSE(_policy->ShouldReportToQuib(timeout));
        EXPECT_TRUE(_policy->ShouldReportToQuib(refused));
    }
}

TEST_F(ErrorReportingTests, TellsTheStreamWhatHappened) {
    const auto reporter = Make<EventStreamErrorReporter>(_stream, _policy, std::make_shared<Context>());
    auto report = ReportOf(Errors::Infrastructure::StateStore::OpenFailedError, "No store");
    report.Exception = std::make_exception_ptr(IoError("No disk"));
    (void)reporter->ReportAsync(report);
    ASSERT_EQ(_stream->Events.size(), 1);
    EXPECT_EQ(
        Json::Write(_stream->Events.front()->ToJson()),
        R"({"event_type":"error","device_name":null,"event_id":null,"game_client_name":null,)"
        R"("game_client_version":null,"os_name":null,"os_version":null,"timestamp_client":0,"error_code":10002301,"message":"No store",)"
        R"("exception":"IOException : No disk","domain":"Infrastructure","error_reporting_via_quib":1,)"
        R"("log_id":null,"player_seed":29,"build_number":1234,"is_dev_build":false})");

    _stream->IsBroken = true;
    Annalo::CapturedLog log;
    (void)reporter->ReportAsync(report);
    EXPECT_THAT(log.Lines(), ElementsAre(testing::StartsWith("ERROR|EventStreamErrorReporter|The stream is broken.")));
}

TEST_F(ErrorReportingTests, UploadsTheLogsBeforeTheEventsThatAreNamed) {
    _configuration->Read(
        R"({"errorsWithLogsSending": [10002302, 10001201], "eventsWithLogsSending": ["login", "LOGS_SENT"]})");
    (void)_attacher->SendAsync(EventOf(Errors::Infrastructure::StateStore::CorruptDatabaseError));
    (void)_attacher->SendAuthorizedAsync(EventOf("LOGIN"));
    (void)_attacher->SendUnauthorizedAsync(EventOf("LOGS_SENT"));
    (void)_attacher->SendAsync(EventOf(Errors::App::StartFailedError));
    // Uploading the logs may raise this error, so it never starts an upload.
    (void)_attacher->SendAsync(EventOf(Errors::Analytics::PreLoginBufferFullWarning));
    EXPECT_THAT(_uploads->Sources, ElementsAre("error", "LOGIN"));
    EXPECT_THAT(_stream->Sent, ElementsAre("nobody -", "default -", "default -"));
    _stream->Sent.clear();
    _uploads->Answer->TryComplete(77);
    EXPECT_THAT(_stream->Sent, ElementsAre("default 77", "authorized 77"));
}

TEST_F(ErrorReportingTests, NeitherAFailedUploadNorTheEndCostsAnEvent) {
    _configuration->Read(R"({"eventsWithLogsSending": ["LOGIN"]})");
    (void)_attacher->SendAsync(EventOf("LOGIN"));
    // The event has the time at which it was sent, not that at which the upload ended.
    const auto sent = _clock->UtcNow().time_since_epoch();
    _clock->Advance(Seconds(60));
    _uploads->Answer->TryFail(std::make_exception_ptr(TimeoutError("No answer")));
    EXPECT_THAT(_stream->Sent, ElementsAre("default -"));
    EXPECT_EQ(std::chrono::milliseconds(_stream->Events.front()->TimestampClient), sent);

    MainQueue::Begin();
    _uploads->Answer = std::make_shared<CompletionSource<std::int32_t>>();
    (void)_attacher->SendAuthorizedAsync(EventOf("LOGIN"));
    // This event only gets to the main thread when nobody can upload any more.
    std::thread([this] { (void)_attacher->SendAsync(EventOf("LOGIN")); }).join();
    EXPECT_EQ(_uploads->Sources.size(), 2);
    _attacher->Dispose();
    _attacher->Dispose();
    EXPECT_THAT(_stream->Sent, testing::UnorderedElementsAre("default -", "authorized -", "default -"));
    MainQueue::End();
    EXPECT_EQ(_uploads->Sources.size(), 2);
    EXPECT_EQ(_attacher->SendAsync(EventOf("OTHER")).Status(), TaskStatus::Completed);
    EXPECT_EQ(_stream->Sent.size(), 3);
    EXPECT_EQ(_stream->Disposals, 1);
}

}  // namespace Kavo::Core
