/*
 * These tests check what the host of a messaging client learns about failures. The first runs a
 * whole client from the factory against a test server that fails, and reads the events its
 * observer gets. The others need no client or clock: they hand an alert producer a list of events
 * with invented times and look at the first alert that comes back.
 */
#include <gmock/gmock.h>

#include "Base/SystemClock.h"
#include "Base/Testing/Join.h"
#include "Base/Testing/TestServer.h"
#include "Libraries/Corbel.V6/Testing/TestDevice.h"
#include "Libraries/Messaging.V6/MessagingAlerts.h"
#include "Libraries/Messaging.V6/MessagingClientFactory.h"
#include "Libraries/Veltrano.Http/HttpServiceBuilder.h"

namespace Messaging::V6 {

using testing::ElementsAre;

TEST(MessagingClientFactory, TellsOnceWhyItCannotConnect) {
    // Keeps each event as one line, name and reason, so that the test can compare the whole log.
    struct Host : IEventObserver {
        void OnEvent(const TelemetryEvent& event) override { Log.push_back(event.Name + ": " + event.GetReason()); }
        std::vector<std::string> Log;
    };
    TestServer server;
    // Three failures are ready at once and the fourth answer is held back, so the client is still
    // busy connecting when it is disposed.
    for (int i = 0; i < 3; i++) {
        server.Answer({.Status = 500}, "/public/match");
    }
    auto last = server.AnswerLater("/public/match");
    auto device = std::make_shared<TestDevice>();
    auto host = std::make_shared<Host>();
    auto http = Veltrano::Http::HttpServiceBuilder(server.Clock, server.Clock).Build();
    auto factory = Make<MessagingClientFactory>(
        ClientHost{.Clock = Make<SystemClock>(),
                   .Delays = Make<Delays>(),
                   .Http = http,
                   .Network = device,
                   .Application = device},
        http, [](CancellationToken) { return ReadyTask(OrderedMap<std::string, std::string>()); });
    MessagingClientSettings settings{.ServiceUrl = server.Address(),
                                     .Events = {.Level = EventLevel::Error, .Observer = host},
                                     .ReconnectRetryDelay = std::chrono::milliseconds(1)};
    auto client = factory->Create(settings, Make<MessagingSubscriptions>());
    auto started = client->Start({});
    std::size_t calls = 0;
    // The fourth request follows three failed ones. With a retry delay of 1 ms this takes little
    // time, but the loop has no limit of its own.
    while (calls < 4) {
        calls += server.TakeCalls().size();
    }
    // The client goes before the held answer is completed, so the start ends as cancelled and the
    // last 500 adds no line.
    Join(client->DisposeAsync());
    last->TryComplete(HttpAnswer{.Status = 500});
    EXPECT_TRUE(Join(started).IsCancelled());
    // Three equal failures, one line: the repeated reason isn't told again.
    EXPECT_THAT(host->Log, ElementsAre("MessagingConnectFailed: Matching (Http code '500')"));
    http->Dispose();
}

class MessagingAlertsTests : public testing::Test {
protected:
    // Gives the events to a producer, each after so many seconds, and tells when it raises an alert.
    static std::string Alerts(IAlertProducer& producer, const std::vector<std::pair<int, std::string>>& events) {
        // Stops at the first alert, so later events don't reach the producer. An empty result
        // means that no alert came.
        for (const auto& [time, type] : events) {
            if (auto alert = producer.ProduceAlertOnEvent(
                    {.EventType = type, .EngineTime = Seconds(time), .LinkedData = std::string("id")})) {
                return alert->AlertType + " " + std::to_string(time);
            }
        }
        return "";
    }

    Ref<AlertBuilder> _builder = Make<AlertBuilder>(Make<EmergencyLog>(Make<SystemClock>()));
};

TEST_F(MessagingAlertsTests, WhatIsOverdueIsNoticed) {
    struct Case {
        bool BeginsAnewEachTime;
        std::vector<std::pair<int, std::string>> Events;
        std::string Result;
    };
    const std::pair<int, std::string> down{0, "Disconnected"};
    // The limit is inclusive: down at 0, silent at 9, late at 10. A second "Disconnected" at 5
    // moves the alert to 15 if each one begins anew, and otherwise leaves it at 10. While the
    // network is off the tick at 20 raises nothing, and 31 is ten seconds after it came back at
    // 21.
    for (const auto& [anew, events, result] : {
             Case{true, {{99, "EngineTick"}}, ""},
             Case{true, {down, {9, "EngineTick"}, {10, "EngineTick"}}, "Late 10"},
             Case{true, {down, {5, "Disconnected"}, {10, "EngineTick"}, {15, "EngineTick"}}, "Late 15"},
             Case{false, {down, {5, "Disconnected"}, {10, "EngineTick"}}, "Late 10"},
             Case{true, {down, {5, "Connected"}, {99, "EngineTick"}}, ""},
             Case{true,
                  {down, {5, "NetworkDisabled"}, {20, "EngineTick"}, {21, "NetworkEnabled"}, {31, "EngineTick"}},
                  "Late 31"},
         }) {
        // A new producer for each case, so that no begun wait is carried into the next.
        OverdueAlertProducer producer({.Begins = "Disconnected",
                                       .BeginsAnewEachTime = anew,
                                       .Ends = "Connected",
                                       .HeedsNetwork = true,
                                       .Limit = Seconds(10),
                                       .AlertType = "Late"},
                                      _builder);
        EXPECT_EQ(Alerts(producer, events), result);
    }
}

TEST_F(MessagingAlertsTests, ConfirmationsGoOutInTime) {
    using Events = std::vector<std::pair<int, std::string>>;
    // A start at 0 is overdue at 11 with a limit of 10 seconds. Completion at 9 ends the wait, so
    // even 99 is quiet. A failure raises its alert at once, without a start before it.
    for (const auto& [events, result] : {
             std::pair{Events{{0, "ConfirmationSendingStarted"}, {11, "EngineTick"}},
                       "ExplicitConfirmationTimedOut 11"},
             std::pair{
                 Events{{0, "ConfirmationSendingStarted"}, {9, "ConfirmationSendingCompleted"}, {99, "EngineTick"}},
                 ""},
             std::pair{Events{{3, "ConfirmationSendingFailed"}}, "ExplicitConfirmationFailed 3"},
         }) {
        PendingConfirmationAlertProducer producer(Seconds(10), _builder);
        EXPECT_EQ(Alerts(producer, events), result);
    }
}

}  // namespace Messaging::V6
