/*
 * Tests the alert rules through a real engine whose time stands still until a test moves it. The
 * fixture is itself the engine's observer: events go in through HandleEvent(), a registered
 * producer may turn one into an alert, and OnAlert() records it as a line of text. Alerts()
 * returns the recorded lines and empties the list, so an expectation covers just what came since
 * the last call. A test therefore has to drain the list at each stage, or older alerts show up in
 * a later check.
 */
#include <gmock/gmock.h>

#include "Base/SteppedClock.h"
#include "Libraries/Corbel.V6/Alerting/AckAlerts.h"
#include "Libraries/Corbel.V6/Alerting/AlertEngine.h"
#include "Libraries/Corbel.V6/Alerting/ExternalAlert.h"

namespace Corbel::V6 {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

class AlertingTests : public testing::Test, public IAlertObserver {
protected:
    ~AlertingTests() override {
        // The runner is stopped before the count, because a tick still running there would be
        // counted as a live coroutine and could use members that are about to go.
        _runner->Stop();
        EXPECT_EQ(LiveCoroutines(), 0);
    }

    void OnAlert(const Alert& alert) override {
        // Keeps just the first line of the attachment, because the builder puts log lines behind
        // the text. Without a line break, find() gives npos and substr() keeps everything.
        _alerts.push_back(alert.AlertType + ": " + alert.Attachment.substr(0, alert.Attachment.find('\n')));
        // The alert is recorded before the throw, so a test can still see which alert made the
        // host fail.
        if (alert.AlertType == _failing) {
            throw IoError("The host fails.");
        }
    }
    // Waits for the runner, because the engine's ticks run there.
    void Advance(double seconds) {
        _clock->Advance(Seconds(seconds));
        // The lambda writes to this local by reference. The loop below doesn't end before that
        // write, which keeps the reference valid.
        std::atomic<bool> done = false;
        Forget(_runner->Run([&] { done = true; }));
        while (!done) {
            std::this_thread::yield();
        }
    }
    std::vector<std::string> Alerts() { return std::exchange(_alerts, {}); }

    Ref<SteppedClock> _clock = Make<SteppedClock>(UtcTime());
    Ref<TaskRunner> _runner = Make<TaskRunner>();
    Ref<EmergencyLog> _log = Make<EmergencyLog>(_clock);
    Ref<AlertBuilder> _builder = Make<AlertBuilder>(_log);
    std::vector<std::string> _alerts;
    std::string _failing;
    // Declared after the clock, runner and builder, because members are initialised in this order
    // and the engine is made from them. The observer pointer has an empty owner, so the engine
    // never deletes the fixture.
    Ref<AlertEngine> _engine = Make<AlertEngine>(std::make_shared<CorbelLoggerFactory>(), _builder,
                                                 Ref<IAlertObserver>(Ref<void>(), this), _clock, _clock, _runner);
};

TEST_F(AlertingTests, UnconsumedMessagesAreNoticedByTheTick) {
    _engine->RegisterProducer(Make<MessageConsumptionAlertProducer>(_builder));
    _engine->HandleEvent("MessageReceived", std::string("m1"));
    Advance(2);
    _engine->HandleEvent("MessageConsumed", std::string("m1"));
    _engine->HandleEvent("MessageReceived", std::string("m2"));
    // m1 was consumed after 2 seconds, so m2 is the one message still open. The 60 seconds of the
    // pause raise nothing; the alert comes with the ticks after Resume().
    _engine->Pause();
    Advance(60);
    EXPECT_THAT(Alerts(), IsEmpty());
    _engine->Resume();
    Advance(10);
    EXPECT_THAT(Alerts(), ElementsAre("ExceededMessageConsumptionTime: Message m2 exceeded consumption time"));
    Advance(60);
    EXPECT_THAT(Alerts(), IsEmpty());  // each producer raises only one alert
}

TEST_F(AlertingTests, MessagesAreConsumedInOrder) {
    _engine->RegisterProducer(Make<MessageConsumptionAlertProducer>(_builder));
    _engine->RegisterProducer(Make<MessageConsumptionAlertProducer>(_builder));
    for (const auto* id : {"m0", "skipped", "m1"}) {
        _engine->HandleEvent("MessageReceived", std::string(id));
    }
    // Takes "skipped" out of the expected order m0, skipped, m1. After m0 the next one due is
    // therefore m1, and consuming m2 is an error.
    _engine->HandleEvent("MessageSkipped", std::string("skipped"));
    _engine->HandleEvent("MessageConsumed", std::string("m0"));
    EXPECT_THAT(Alerts(), IsEmpty());
    _engine->HandleEvent("MessageConsumed", std::string("m2"));
    EXPECT_THAT(Alerts(), ElementsAre("InvalidMessageOrder: Expected m1, consumed m2",
                                      "InvalidMessageOrder: Expected m1, consumed m2"));
    // Both earlier producers have spent their single alert, so this one must come from the new
    // producer. It has seen no MessageReceived event, hence "unexpected" and not "wrong order".
    _engine->RegisterProducer(Make<MessageConsumptionAlertProducer>(_builder));
    _engine->HandleEvent("MessageConsumed", std::string("m3"));
    EXPECT_THAT(Alerts(), ElementsAre("UnexpectedMessageConsumption: Consumed unexpected message 'm3'"));
}

TEST_F(AlertingTests, AcknowledgementsAreSentInTimeAndOnlyOnce) {
    AlertMultipleClientAckObserver acks(_engine);
    // A producer is silent after its first alert, so each stage of the test registers a new one.
    auto watch = [&] { _engine->RegisterProducer(Make<TimeToAckAlertProducer>(_builder, _clock)); };
    watch();
    for (const auto* id : {"a", "b", "c"}) {
        acks.OnAckRequested(id);
    }
    // Exactly 10 seconds is still in time; the 10.5 seconds further down exceed the limit of 10000
    // ms.
    _clock->Advance(Seconds(10));
    acks.OnAckCompleted("b");
    acks.OnAckCompleted("c");
    EXPECT_THAT(Alerts(), IsEmpty());
    // The completion of "b" has settled "a" too, which was requested before it, so "a" no longer
    // counts as requested.
    acks.OnAckCompleted("a");
    EXPECT_THAT(Alerts(), ElementsAre("UnexpectedAckReceived: Received ACK completion for not requested ACK"));

    watch();
    acks.OnAckRequested("a");
    acks.OnStop();
    acks.OnAckRequested("b");
    _clock->Advance(Seconds(10.5));
    acks.OnAckCompleted("b");
    EXPECT_THAT(Alerts(), ElementsAre("AckTimeExceeded: Ack time is not completed in 10000 ms"));

    watch();
    // The check precedes each request, so the last one, at i = 35, proves that 35 open requests
    // are accepted. The 36th raises the alert.
    for (int i = 0; i < 36; i++) {
        EXPECT_THAT(Alerts(), IsEmpty());
        acks.OnAckRequested(std::to_string(i));
    }
    EXPECT_THAT(Alerts(), ElementsAre("AckBufferOverflow: Ack buffer is too long"));
}

TEST_F(AlertingTests, ExternalAlertsGoToTheirEngine) {
    ExternalAlert alert("StartFailed");
    alert.Fire("to nobody");
    alert.SetAlertEngine(_engine);
    _engine->RegisterProducer(Make<ExternalAlertProducer>("Other", _builder));
    _engine->RegisterProducer(Make<ExternalAlertProducer>("StartFailed", _builder));
    // The builder adds logged lines to the attachment, with the id of the thread that logged.
    // OnAlert() cuts them off, so the test looks at them in an alert that it builds itself.
    _log->Handle({LogLevel::Error, "", "Tag", "what was logged", nullptr});
    alert.Fire("Start failed");
    alert.Fire("again");
    EXPECT_THAT(Alerts(), ElementsAre("StartFailed: Start failed"));
    EXPECT_THAT(_builder->Build("Type", "Text").Attachment,
                testing::EndsWith("|Error|" + std::to_string(::gettid()) + "|False|Tag|what was logged\n"));
}

TEST_F(AlertingTests, AnErrorEndsTheEngineAndNobodyElse) {
    struct Failing : IAlertProducer {
        std::optional<Alert> ProduceAlertOnEvent(const AlertEngineEvent&) override { throw IoError("rule"); }
    };
    _engine->RegisterProducer(std::make_shared<Failing>());
    // The producer throws, and then the observer throws on the alert about it. Neither exception
    // may reach the caller of HandleEvent().
    _failing = "UnknownException";
    _engine->HandleEvent("Any");
    EXPECT_THAT(Alerts(), ElementsAre(StartsWith("UnknownException: Unexpected exception: IOException : rule")));
    _engine->HandleEvent("Any");
    Advance(20);
    EXPECT_THAT(Alerts(), IsEmpty());
}

TEST_F(AlertingTests, ADisposedEngineIsSilent) {
    _engine->RegisterProducer(Make<MessageConsumptionAlertProducer>(_builder));
    EXPECT_TRUE(_engine->DisposeAsync().IsFinished());
    // On a live engine this would raise UnexpectedMessageConsumption, since m1 was never received.
    _engine->HandleEvent("MessageConsumed", std::string("m1"));
    Advance(20);
    EXPECT_THAT(Alerts(), IsEmpty());
}

}  // namespace Corbel::V6
