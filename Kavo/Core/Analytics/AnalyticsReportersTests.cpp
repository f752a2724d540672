/*
 * Drives the technical reporters with fakes and compares the events they send as text, a name
 * followed by JSON. TestAnalytics stands in for the sender, and its Take hands over the events
 * since the last call, so each block checks just its own. The fakes for the room, the connection
 * and the store are set or raised by hand, which keeps the results fixed. What goes to the log and
 * not to analytics is read through CapturedLog.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/Analytics/AppLoadingTechAnalyticsReporter.h"
#include "Kavo/Core/Analytics/EventStreamObserver.h"
#include "Kavo/Core/Analytics/TechAnalyticsReporters.h"
#include "Kavo/Core/Messaging/ConnectionTracker.h"
#include "Kavo/Core/Storage/Testing/TestStorage.h"
#include "Kavo/Core/Testing/TestAnalytics.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The number is fixed, which is why each expected event with a room has "RoomNumber":7.
struct Room final : IFeatureRoomProgressProvider {
    int CurrentRoomNumber() const override { return 7; }
    Event<>& RoomChanged() override { return Changed; }
    Event<> Changed;
};

// The test raises Lost and Restored itself. Subscriptions throws, so a tracker that asked for
// messages would fail the test.
struct Messaging final : IMessagingService {
    Event<>& ConnectionLost() override { return Lost; }
    Event<>& ConnectionRestored() override { return Restored; }
    bool IsConnected() const override { return true; }
    void Start() override {}
    ::Messaging::V6::MessagingSubscriptions& Subscriptions() override { throw NotSupportedError("No messages."); }
    Event<> Lost;
    Event<> Restored;
};

// A store that fails while IsFull is set.
struct Data final : IDataProvider {
    // The key is ignored: there is one slot for all values, which is enough for a counter that
    // stores a single number.
    void Read(std::string_view, const Json::ValueType& type, void* value) override {
        ThrowIfFull();
        type.Read(Json::Parse(Json), value, {});
    }
    void Write(std::string_view, std::string json) override {
        // Throws before the assignment, so a failed write leaves the old text in place.
        ThrowIfFull();
        Json = std::move(json);
    }
    void Delete(std::string_view) override {}
    void ThrowIfFull() const {
        if (IsFull) {
            throw IoError("The disk is full.");
        }
    }
    // Zero as JSON: the first launch reads 0 and gets the number 1.
    std::string Json = "0";
    bool IsFull = false;
};

}  // namespace

TEST(AnalyticsReportersTests, LoadingIsToldOnceWithTheNumberOfTheLaunch) {
    const auto analytics = Make<TestAnalytics>();
    const auto clock = Make<SteppedClock>(UtcTime());
    const auto data = std::make_shared<Data>();
    // Each call builds a new reporter and a new counter over the same data, as a new run of the
    // app does. Just the stored count passes from one to the next.
    const auto start = [&] {
        return Make<AppLoadingTechAnalyticsReporter>(analytics, Make<AppLaunchCounter>(data), clock);
    };
    auto reporter = start();
    // Begin has not run, so there is no start time and nothing is sent.
    reporter->ReportSuccess();
    EXPECT_THAT(analytics->Take(), IsEmpty());
    reporter->Begin();
    // The fraction of a millisecond is cut: 1234.5 becomes 1234 in the event below.
    clock->Advance(Seconds(1.2345));
    reporter->ReportSuccess();
    // The first call has used up the start time, so this one sends nothing.
    reporter->ReportSuccess();
    EXPECT_THAT(analytics->Take(), ElementsAre(R"(APP_LOAD_STARTED {"LaunchNumber":1})",
                                               R"(APP_LOAD_FINISHED {"LaunchNumber":1,"DurationMs":1234})"));
    start()->Begin();
    EXPECT_THAT(analytics->Take(), ElementsAre(R"(APP_LOAD_STARTED {"LaunchNumber":2})"));
    EXPECT_EQ(data->Json, "2");

    // The game starts even if the launch can't be counted.
    data->IsFull = true;
    const Annalo::CapturedLog log;
    // The store now fails to read and to write. The count starts from 0 again and gives launch 1,
    // and the two lines in the log match the two failures.
    start()->Begin();
    EXPECT_THAT(analytics->Take(), ElementsAre(R"(APP_LOAD_STARTED {"LaunchNumber":1})"));
    EXPECT_EQ(log.Lines().size(), 2);
}

TEST(AnalyticsReportersTests, TellHowThingsWent) {
    const auto analytics = Make<TestAnalytics>();
    const auto room = std::make_shared<Room>();
    const auto noDisk = std::make_exception_ptr(IoError("no disk"));
    const auto cancelled = std::make_exception_ptr(DestroyedError());

    // The durations 5, 6 and 7 are passed on unchanged. ErrorType has names of its own: IoError
    // goes out as IOException.
    const auto login = Make<LoginTechAnalyticsReporter>(analytics, room);
    login->Report(LoginStatus::Success(), 5);
    login->Report(LoginStatus::Failure(noDisk), 6);
    login->Report(LoginStatus::Canceled(), 7);
    EXPECT_THAT(
        analytics->Take(),
        ElementsAre(
            R"(LOGIN {"Result":"success","DurationMs":5,"ErrorType":null,"RoomNumber":7})",
            R"(LOGIN {"Result":"failed","DurationMs":6,"ErrorType":"IOException","RoomNumber":7})",
            R"(LOGIN {"Result":"canceled","DurationMs":7,"ErrorType":"OperationCanceledException","RoomNumber":7})"));

    const auto modules = Make<ModuleLoadTechAnalyticsReporter>(analytics, room);
    // A canceled load is no failure, so this call sends nothing and the list below holds just the
    // second one.
    modules->ReportFailed("cannon", cancelled);
    modules->ReportFailed("cannon", noDisk);
    EXPECT_THAT(
        analytics->Take(),
        ElementsAre(R"(MODULE_LOAD {"ModuleId":"cannon","Result":"failed","ErrorType":"IOException","RoomNumber":7})"));

    const auto messaging = std::make_shared<Messaging>();
    const auto connection = Make<ConnectionTracker>(messaging, analytics, room);
    messaging->Lost.Raise();
    messaging->Restored.Raise();
    // Ends the subscriptions, so the third raise must add no event.
    connection->Dispose();
    messaging->Lost.Raise();
    EXPECT_THAT(analytics->Take(), ElementsAre(R"(CONNECTION {"State":"lost","RoomNumber":7})",
                                               R"(CONNECTION {"State":"restored","RoomNumber":7})"));

    const auto features = Make<FeatureStateTechAnalyticsReporter>(analytics, room);
    features->ReportUpdate("quests");
    features->ReportApplyFailed("quests", "JsonException", "bad");
    EXPECT_THAT(
        analytics->Take(),
        ElementsAre(
            R"(FEATURE_STATE {"Operation":"update","FeatureKey":"quests","Result":"success","ErrorType":null,"ErrorMessage":null,"RoomNumber":7})",
            R"(FEATURE_STATE {"Operation":"apply","FeatureKey":"quests","Result":"failed","ErrorType":"JsonException","ErrorMessage":"bad","RoomNumber":7})"));
}

TEST(EventStreamObserverTests, TellsWhichUploadsFail) {
    const Annalo::CapturedLog log;
    const auto stream = Make<EventStream::HalcyEventStreamObserver>();
    const auto observer = Make<EventStreamObserver>(stream);
    // Only UserId is set; the request's id keeps its default, and so the expected text begins
    // after it.
    const EventStream::HalcyEventStreamSendFailed failure{{.UserId = "anna"}, std::make_exception_ptr(IoError("away"))};
    observer->Start();
    stream->SendFailed().Raise(failure);
    observer->Dispose();
    // The failure is raised twice but one line is expected, because Dispose has ended the
    // subscription.
    stream->SendFailed().Raise(failure);
    EXPECT_THAT(log.Lines(), testing::ElementsAre(testing::HasSubstr("UserId: anna\nException IOException")));
}

}  // namespace Kavo::Core
