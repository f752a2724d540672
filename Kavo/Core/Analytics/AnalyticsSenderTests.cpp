/*
 * Runs a real sender and dispatcher against a fake stream, login and clock, to check when events
 * leave and what they carry. Events wait in the dispatcher until a login succeeds or the
 * dispatcher is disposed. The fake stream keeps a short line for each event and the full JSON of
 * the last one.
 */
#include "Kavo/Core/Analytics/AnalyticsSender.h"

#include <gmock/gmock.h>

#include "Base/SteppedClock.h"
#include "Kavo/Core/Analytics/AnalyticsEvents.h"
#include "Kavo/Core/Testing/TestLogin.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using EventStream::TypedEventBase;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Events sent without a user get the prefix "nobody ", so the tests can tell the ways of sending
// apart. The returned tasks are already complete, so nothing has to be awaited.
struct Stream final : EventStream::ITypedHalcyEventStream {
    Task<> SendAsync(Ref<TypedEventBase> event) override { return Keep("", *event); }
    Task<> SendAuthorizedAsync(Ref<TypedEventBase> event) override { return Keep("", *event); }
    Task<> SendUnauthorizedAsync(Ref<TypedEventBase> event) override { return Keep("nobody ", *event); }
    Task<bool> FlushAsync() override {
        Sent.push_back("flush");
        return ReadyTask(true);
    }
    void Dispose() override {}

    Task<> Keep(std::string user, const TypedEventBase& event) {
        Last = event.ToJson();
        // Session and button make up the line, as in "second 44".
        Sent.push_back(user + std::string(Last.at("session_id").as_string()) + " " +
                       std::string(Last.at("event_data").at("ButtonName").as_string()));
        return ReadyTask();
    }
    std::vector<std::string> Sent;
    JsonValue Last;
};

struct Context final : IAnalyticsContext {
    std::string SessionId() const override { return Session; }
    std::string FunnelId() const override { return "funnel"; }
    std::int32_t BuildNumber() const override { return 1234; }
    bool IsDevBuild() const override { return false; }
    std::int32_t PlayerSeed() const override { return 29; }
    std::optional<std::string> Branch() const override { return "main"; }
    std::optional<std::string> VcsRevision() const override { return {}; }
    std::string Platform() const override { return "android"; }
    std::string Environment() const override { return "internal"; }
    // Can be changed during a test, to show when the session is read.
    std::string Session = "first";
};

class AnalyticsSenderTests : public testing::Test {
protected:
    // The event's name also serves as the screen name, hence "ScreenName":"UI_ACTION" in the JSON
    // below.
    void Tap(std::string button) { _sender->SendEvent(UiActionEventData{UiActionEventData::EventName, button}); }

    const Ref<Stream> _stream = std::make_shared<Stream>();
    const Ref<TestLogin> _login = Make<TestLogin>();
    const Ref<Context> _context = std::make_shared<Context>();
    // In milliseconds this is the "timestamp_client" expected below, 1767600000000.
    const Ref<SteppedClock> _clock = Make<SteppedClock>(UtcTime(Seconds(1'767'600'000)));
    const Ref<AnalyticsEventDispatcher> _dispatcher = Make<AnalyticsEventDispatcher>(_stream, _context, _login, _clock);
    const Ref<IAnalyticsSender> _sender = Make<AnalyticsSender>(AnalyticsSender::TechType, _dispatcher, _context);
};

}  // namespace

TEST_F(AnalyticsSenderTests, EventsWaitForTheLoginWithTheirTime) {
    _dispatcher->Initialize();
    Annalo::CapturedLog log;
    // The queue holds 256 events. Of the 300 taps the oldest 44, numbers 0 to 43, are dropped with
    // a line in the log for each, so the first one sent is 44.
    for (int i = 0; i < 300; i++) {
        Tap(std::to_string(i));
    }
    EXPECT_THAT(log.Lines(), SizeIs(44));
    EXPECT_THAT(_stream->Sent, IsEmpty());
    // The time moves on and the session changes while the events wait. They keep the time of the
    // tap but are sent with the session of the moment they leave.
    _clock->Advance(Seconds(5));
    _context->Session = "second";
    _login->Succeed("anna");
    EXPECT_THAT(_stream->Sent, SizeIs(256));
    EXPECT_EQ(_stream->Sent.front(), "second 44");
    EXPECT_EQ(Json::Write(_stream->Last),
              R"({"event_type":"tech","device_name":null,"event_id":null,"game_client_name":null,)"
              R"("game_client_version":null,"os_name":null,"os_version":null,"timestamp_client":1767600000000,)"
              R"("event_name":"UI_ACTION","session_id":"second","log_id":null,"player_seed":29,)"
              R"("event_data":{"ScreenName":"UI_ACTION","ButtonName":"299"},"funnel_id":"funnel",)"
              R"("build_number":1234,"is_dev_build":false,"git_branch":"main","git_commit":null,)"
              R"("platform":"android","environment":"internal"})");

    _stream->Sent.clear();
    // A second login must not send the old events again: just the new event and its flush follow.
    _login->Succeed("anna");
    const auto sent = _sender->SendEventImmediatelyAsync(UiActionEventData{"", "now"});
    EXPECT_EQ(sent.Status(), TaskStatus::Completed);
    EXPECT_THAT(_stream->Sent, ElementsAre("second now", "flush"));
    _dispatcher->Dispose();
    // Nothing was waiting, so Dispose adds no event.
    EXPECT_THAT(_stream->Sent, SizeIs(2));
}

TEST_F(AnalyticsSenderTests, WithoutALoginTheyAreNobodys) {
    _dispatcher->Initialize();
    Tap("Play");
    // Dispose sends what still waits, without a user, as no login came.
    _dispatcher->Dispose();
    EXPECT_THAT(_stream->Sent, ElementsAre("nobody first Play"));
}

}  // namespace Kavo::Core
