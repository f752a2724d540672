#pragma once

#include "Libraries/Corbel.V6/Alerting/ExternalAlert.h"
#include "Libraries/Corbel.V6/Clients/ClientState.h"
#include "Libraries/Corbel.V6/Events/EventFilters.h"
#include "Libraries/Corbel.V6/Settings/CorbelClientSettings.h"
#include "Libraries/Skein.V6/ISkeinMatchingApi.h"

namespace Skein::V6 {

using namespace Corbel::V6;

// Hears of one client, on its task runner.
class ISkeinClientListener : public IClientStateObserver {
public:
    // For good, and only once. Whatever was to be sent is lost.
    virtual void OnClientTerminated(const std::exception_ptr& reason) = 0;
};

// How often a connection is tried again.
struct SkeinReconnects {
    std::vector<TimeSpan> Delays;  // before the second attempt, the third and so on
    // Whether one more attempt follows, with a new match.
    bool MatchesAtTheEnd = false;
};

struct SkeinClientSettings {
    std::string ServiceUrl;
    std::string MatchingPath = "/api/v1/tickets/match";
    // In place of that service; may be empty.
    Ref<ISkeinMatchingApi> MatchingApi;
    // How often a request for a match or a session is sent, the first time included, and the wait between.
    int HttpRetriesCount = 1;
    TimeSpan HttpRetryDelay = Seconds(0.003);
    Ref<ISkeinClientListener> Listener;  // may be empty
    EventsConfig Events;
    bool IsAlertingEnabled = true;
    int ConnectionInterruptedAlertPercent = 5;
    // Of the host, which fires them. Each goes to the client that was made with it last.
    std::vector<Ref<ExternalAlert>> ExternalAlerts;

    TimeSpan MaxConnectTime = Seconds(30);  // of a start; zero for no limit
    // A pause that is shorter doesn't reach the connection.
    TimeSpan PauseDeferDuration = TimeSpan::zero();
    // How long a session may be interrupted or paused before it ends; zero for no limit.
    TimeSpan RecoveryTimeout = TimeSpan::zero();

    TimeSpan StartRetryDelay = Seconds(0.5);
    SkeinReconnects Reconnects{.Delays = {Seconds(1), Seconds(2), Seconds(4)}};
    // Of all of the above together, after the server has moved the game or the app was paused.
    SkeinReconnects MigrationReconnects;
    TimeSpan MigrationReconnectDelay = TimeSpan::zero();
    // For which a connection heals itself.
    TimeSpan MaxReconnectTime = Seconds(30);
    Ref<ICorbelConnectRetryHandler> ReconnectHandler;  // hears how that goes; may be empty

    CorbelClientSettings Connection{.ConnectRetryDelay = Seconds(0.5),
                                    .SendHeartbeatInterval = Seconds(10),
                                    .ReceiveHeartbeatInterval = Seconds(10)};
};

}  // namespace Skein::V6
