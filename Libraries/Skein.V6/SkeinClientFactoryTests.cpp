#include <gmock/gmock.h>

#include "Base/SystemClock.h"
#include "Base/Testing/Join.h"
#include "Base/Testing/TestServer.h"
#include "Libraries/Corbel.V6/Testing/TestDevice.h"
#include "Libraries/Skein.V6/SkeinClientFactory.h"
#include "Libraries/Veltrano.Http/HttpServiceBuilder.h"

namespace Skein::V6 {

TEST(SkeinClientFactory, AlertsOnceForEachClientThatCannotStart) {
    struct Host : IEventObserver {
        void OnEvent(const TelemetryEvent& event) override {
            const auto content = event.GetMetadataValue("event_metadata_content").value_or("");
            Log.push_back(event.Name + ": " + event.GetReason() + content.substr(0, content.find('\n')));
        }
        std::vector<std::string> Log;
    };
    TestServer server;
    const auto device = std::make_shared<TestDevice>();
    const auto http = Veltrano::Http::HttpServiceBuilder(server.Clock, server.Clock).Build();
    const auto factory = Make<SkeinClientFactory>(ClientHost{.Clock = Make<SystemClock>(),
                                                             .Delays = Make<Delays>(),
                                                             .Http = http,
                                                             .Network = device,
                                                             .Application = device});
    const std::vector<std::string> failure{
        "SkeinStartFailed: SKEIN Start() method exceeded '00:00:00.1000000' max start time"};
    const std::vector<std::string> failureWithAlert{"Alert: Start failed", failure[0]};
    for (const auto hasAlerts : {true, true, false}) {
        server.Answer({.Status = 500}, "/api/v1/tickets/match");
        const auto host = std::make_shared<Host>();
        const auto client =
            factory->Create({.ServiceUrl = server.Address(),
                             .Events = {.Level = EventLevel::Fatal, .Observer = host, .AlwaysPostEvents = {"Alert"}},
                             .IsAlertingEnabled = hasAlerts,
                             .MaxConnectTime = Seconds(0.1),
                             .StartRetryDelay = Seconds(60)},
                            {"tiles", {}}, Make<SkeinSubscriptions>());
        EXPECT_TRUE(Join(client->Start({})).IsFailed());
        Join(client->DisposeAsync());
        EXPECT_EQ(host->Log, hasAlerts ? failureWithAlert : failure);
    }
    http->Dispose();
}

}  // namespace Skein::V6
