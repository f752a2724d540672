#pragma once

#include "Libraries/Corbel.V6/Clients/ClientState.h"
#include "Libraries/Corbel.V6/Events/EventFilters.h"
#include "Libraries/Corbel.V6/Settings/CorbelClientSettings.h"
#include "Libraries/Messaging.V6/MessagingConfirmations.h"

namespace Messaging::V6 {

using namespace Corbel::V6;

// What a client checks about itself. Each check raises at most one alert.
struct MessagingDiagnosticsConfig {
    bool IsAlertingEnabled = true;

    // Checks that the client's ticks and the server's test messages come. Both are due within so many intervals.
    bool IsLoopbackEnabled = true;
    TimeSpan LoopbackInterval = Seconds(60);
    int LoopbackMissedFactor = 3;

    // Only used without the loopback: checks that the client connects, and that it keeps trying.
    bool IsConnectionEnabled = true;
    TimeSpan MaxDisconnectedTime = Seconds(180);
    int ConnectionInterruptedAlertPercent = 5;

    bool IsConfirmationEnabled = true;
    TimeSpan MaxConfirmationSendingTime = Seconds(120);
};

struct MessagingClientSettings {
    std::string ServiceUrl;
    Ref<IClientStateObserver> StateObserver;                  // may be empty
    Ref<IExplicitConfirmationObserver> ConfirmationObserver;  // may be empty
    EventsConfig Events;
    MessagingDiagnosticsConfig Diagnostics;
    TimeSpan ReconnectRetryDelay = Seconds(0.5);
    TimeSpan MaxStartTime = TimeSpan::zero();  // zero for no limit
    CorbelClientSettings Connection{.ConnectRetryDelay = Seconds(0.5),
                                    .SendHeartbeatInterval = Seconds(10),
                                    .ReceiveHeartbeatInterval = Seconds(10)};
};

}  // namespace Messaging::V6
