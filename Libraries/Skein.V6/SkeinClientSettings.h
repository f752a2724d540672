#pragma once

#include "Libraries/Corbel.V6/Alerting/ExternalAlert.h"
#include "Libraries/Corbel.V6/Clients/ClientState.h"
#include "Libraries/Corbel.V6/Events/EventFilters.h"
#include "Libraries/Corbel.V6/Settings/CorbelClientSettings.h"
#include "Libraries/Skein.V6/ISkeinMatchingApi.h"

namespace Skein::V6 {

using namespace Corbel::V6;

// Is told what happens to one client, on the client's task runner.
class ISkeinClientListener : public IClientStateObserver {
public:
    // Called once, when the session has ended for good. Messages that weren't sent yet are lost.
    virtual void OnClientTerminated(const std::exception_ptr& reason) = 0;
};

// How often a failed connection is tried again.
struct SkeinReconnects {
    std::vector<TimeSpan> Delays;  // the pauses before the second attempt, the third and so on
    // Whether one more attempt follows at the end, with a newly found game.
    bool MatchesAtTheEnd = false;
};

struct SkeinClientSettings {
    std::string ServiceUrl;
    std::string MatchingPath = "/api/v1/tickets/match";
    // Finds the game in place of the service; may be empty.
    Ref<ISkeinMatchingApi> MatchingApi;
    // How often a request for a game or a session is sent, including the first time, and the pause between two
    // attempts.
    int HttpRetriesCount = 1;
    TimeSpan HttpRetryDelay = Seconds(0.003);
    Ref<ISkeinClientListener> Listener;  // may be empty
    EventsConfig Events;
    bool IsAlertingEnabled = true;
    int ConnectionInterruptedAlertPercent = 5;
    // Alerts that the app raises. Each is reported by the latest client that was made with it.
    std::vector<Ref<ExternalAlert>> ExternalAlerts;

    TimeSpan MaxConnectTime = Seconds(30);  // the time limit of a start; zero for none
    // A shorter pause leaves the connection open.
    TimeSpan PauseDeferDuration = TimeSpan::zero();
    // A session ends if it is interrupted or paused for longer than this; zero for no limit.
    TimeSpan RecoveryTimeout = TimeSpan::zero();

    TimeSpan StartRetryDelay = Seconds(0.5);
    SkeinReconnects Reconnects{.Delays = {Seconds(1), Seconds(2), Seconds(4)}};
    // How often the attempts of Reconnects begin anew after the server has moved the game or the app was paused.
    SkeinReconnects MigrationReconnects;
    TimeSpan MigrationReconnectDelay = TimeSpan::zero();
    // How long a connection tries to repair itself.
    TimeSpan MaxReconnectTime = Seconds(30);
    Ref<ICorbelConnectRetryHandler> ReconnectHandler;  // is told how a connection repairs itself; may be empty

    CorbelClientSettings Connection{.ConnectRetryDelay = Seconds(0.5),
                                    .SendHeartbeatInterval = Seconds(10),
                                    .ReceiveHeartbeatInterval = Seconds(10)};
};

}  // namespace Skein::V6
