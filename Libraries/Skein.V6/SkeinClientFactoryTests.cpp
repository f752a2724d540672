/*
 * Starts clients that can't connect and checks which telemetry events, alerts and requests follow.
 * Try makes a client with the factory, lets its start fail, fires the alerts in its settings and
 * disposes it, while Host collects the events as lines of text. The tests empty this log, and the
 * server's list of calls where they look at it, before the next client is checked.
 */
#include <gmock/gmock.h>

#include "Base/SystemClock.h"
#include "Base/Testing/Join.h"
#include "Base/Testing/TestServer.h"
#include "Libraries/Corbel.V6/Testing/TestDevice.h"
#include "Libraries/Skein.V6/SkeinClientFactory.h"
#include "Libraries/Veltrano.Http/HttpServiceBuilder.h"

namespace Skein::V6 {

class SkeinClientFactoryTests : public testing::Test {
protected:
    struct Host : IEventObserver {
        void OnEvent(const TelemetryEvent& event) override {
            const auto content = event.GetMetadataValue("event_metadata_content").value_or("");
            // Without a line break, find returns npos and substr keeps the whole content.
            Log.push_back(event.Name + ": " + event.GetReason() + content.substr(0, content.find('\n')));
        }
        std::vector<std::string> Log;
    };

    ~SkeinClientFactoryTests() override { _http->Dispose(); }

    // Starts a client that can't connect.
    void Try(SkeinClientSettings settings) {
        settings.ServiceUrl = _server.Address();
        settings.Events = {.Level = EventLevel::Fatal, .Observer = _host, .AlwaysPostEvents = {"Alert"}};
        // Longer than every MaxConnectTime used here, so the time limit ends the start before a
        // second attempt and the requests can be counted.
        settings.StartRetryDelay = Seconds(60);
        const auto client = _factory->Create(settings, {"tiles", {}}, Make<SkeinSubscriptions>());
        EXPECT_TRUE(Join(client->Start({})).IsFailed());
        // The client must not be disposed yet, since it is the one that reports the alert.
        for (const auto& alert : settings.ExternalAlerts) {
            alert->Fire("The host is worried");
        }
        Join(client->DisposeAsync());
    }

    // The order matters: _http uses the clock of _server, and _factory takes _http and _device, so
    // each is declared after what it needs.
    TestServer _server;
    const Ref<Host> _host = std::make_shared<Host>();
    const Ref<TestDevice> _device = std::make_shared<TestDevice>();
    const Ref<Veltrano::Http::IHttpService> _http =
        Veltrano::Http::HttpServiceBuilder(_server.Clock, _server.Clock).Build();
    const Ref<SkeinClientFactory> _factory = Make<SkeinClientFactory>(ClientHost{.Clock = Make<SystemClock>(),
                                                                                 .Delays = Make<Delays>(),
                                                                                 .Http = _http,
                                                                                 .Network = _device,
                                                                                 .Application = _device});
};

TEST_F(SkeinClientFactoryTests, AlertsOnceForEachClientThatCannotStart) {
    const std::vector<std::string> failure{
        "SkeinStartFailed: SKEIN Start() method exceeded '00:00:00.1000000' max start time"};
    const std::vector<std::string> failureWithAlert{"Alert: Start failed", failure[0]};
    // The second true shows that a new client of the same factory alerts again.
    for (const auto hasAlerts : {true, true, false}) {
        _server.Answer({.Status = 500}, "/api/v1/tickets/match");
        Try({.IsAlertingEnabled = hasAlerts, .MaxConnectTime = Seconds(0.1)});
        EXPECT_EQ(std::exchange(_host->Log, {}), hasAlerts ? failureWithAlert : failure);
    }
}

TEST_F(SkeinClientFactoryTests, AHostBringsAlertsRetriesAndAMatchingServiceOfItsOwn) {
    const auto worry = Make<ExternalAlert>("Worry");
    _server.Answer({.Status = 500}, "/api/v1/tickets/match");
    _server.Answer({.Status = 500}, "/api/v1/tickets/match");
    for (int client = 0; client < 2; client++) {
        // The first client sends its request twice, which takes both answers from above; the
        // second sends it once.
        Try({.HttpRetriesCount = client == 0 ? 2 : 1,
             .ExternalAlerts = {worry},
             .MaxConnectTime = Seconds(client == 0 ? 1 : 0.1)});
        // One line in each round, although both clients were made with the same alert: the second
        // client takes it over from the first.
        EXPECT_EQ(std::ranges::count(std::exchange(_host->Log, {}), "Alert: The host is worried"), 1);
        if (client == 0) {
            EXPECT_EQ(_server.TakeCalls().size(), 2u);
            _server.Answer({.Status = 500}, "/api/v1/tickets/match");
        }
    }
    worry->Fire("Nobody hears it any more");

    struct Matching final : Object, ISkeinMatchingApi {
        Task<SkeinMatch> MatchAsync(SkeinStartOptions options, CancellationToken) override {
            Asked.push_back(options.GameType);
            throw IoError("no game");
        }
        std::vector<std::string> Asked;
    };
    // Discards the call of the second client, so that the check below sees just the third.
    _server.TakeCalls();
    const auto matching = Make<Matching>();
    Try({.MatchingApi = matching, .MaxConnectTime = Seconds(0.1)});
    EXPECT_EQ(matching->Asked, std::vector<std::string>{"tiles"});
    EXPECT_TRUE(_server.TakeCalls().empty());
}

}  // namespace Skein::V6
