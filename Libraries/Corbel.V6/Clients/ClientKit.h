#pragma once

#include "Libraries/Corbel.V6/Clients/ClientBase.h"
#include "Libraries/Corbel.V6/CorbelClientFactory.h"
#include "Libraries/Corbel.V6/Http/CorbelHttpClient.h"
#include "Libraries/Veltrano.Http/IHttpService.h"

namespace Corbel::V6 {

// What a client needs from the app.
struct ClientHost {
    CorbelLogConfiguration Log;
    Ref<IClock> Clock;
    Ref<IDelays> Delays;
    Ref<IWebSocketFactory> WebSockets;
    Ref<Veltrano::Http::IHttpService> Http;  // without authorization
    Ref<ClientLibraries::Common::INetworkStateMonitor> Network;
    Ref<ClientLibraries::Common::IApplicationStateMonitor> Application;
};

// Makes the parts that all kinds of clients have in common. The clients of one kit share a log, the memory of its
// latest lines, and the ids of the messages that they have received.
class ClientKit : public Object {
public:
    explicit ClientKit(ClientHost host);

    const ClientHost& Host() const { return _host; }
    const Ref<ICorbelLoggerFactory>& LoggerFactory() const { return _loggerFactory; }
    const Ref<AlertBuilder>& Alerts() const { return _alertBuilder; }

    // Makes the parts of one client, with a task runner of its own and, if it wants one, an alert engine.
    ClientParts MakeParts(std::string name, Ref<ClientObserver> observer, bool hasAlerts) const;
    Ref<ICorbelHttpClient> MakeHttpClient(Ref<Veltrano::Http::IHttpService> service,
                                          CorbelHttpClientSettings settings) const;
    // Makes the factory for the connections of the client with these parts. `http` applies to the requests for
    // sessions.
    Ref<ICorbelClientFactory> MakeConnections(const ClientParts& parts, CorbelClientSettings settings,
                                              CorbelHttpClientSettings http) const;

private:
    const ClientHost _host;
    const Ref<EmergencyLog> _emergencyLog;
    const Ref<ICorbelLoggerFactory> _loggerFactory;
    const Ref<AlertBuilder> _alertBuilder;
    const Ref<MessageHistory> _history = std::make_shared<MessageHistory>();
};

}  // namespace Corbel::V6
