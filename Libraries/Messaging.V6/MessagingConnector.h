/*
 * Joins matching and connecting into a source of messages that the client can start repeatedly.
 * Connect() finds a server and remembers the connection, Reuse() starts the remembered one again,
 * and ForgetConnection() drops it, so that the next start has to match anew.
 */
#pragma once

#include "Libraries/Corbel.V6/Clients/ClientConnector.h"
#include "Libraries/Corbel.V6/Settings/ClientInfo.h"
#include "Libraries/Corbel.V6/Streams/Sources/IStreamSourceHandler.h"
#include "Libraries/Messaging.V6/MessagingMatcher.h"
#include "Libraries/Messaging.V6/MessagingObserver.h"

namespace Messaging::V6 {

// Finds a server and connects to it, and keeps trying for ever. After a pause, the client continues its session.
class MessagingConnector : public ClientConnector, public IRestartableStreamSourceHandler<MessagingMessage> {
public:
    MessagingConnector(ClientConnectorServices services, Ref<MessagingMatcher> matcher, Ref<MessagingObserver> observer,
                       TimeSpan retryDelay, std::string tenantId)
        : ClientConnector(std::move(services), retryDelay),
          _matcher(std::move(matcher)),
          _observer(std::move(observer)),
          _tenantId(std::move(tenantId)) {}

    Task<Ref<IStream<MessagingMessage>>> Connect(CancellationToken token) override;
    // A failed connection isn't revived: this matches again and replaces it.
    Task<Ref<IStream<MessagingMessage>>> Reconnect(CancellationToken token) override {
        return Connect(std::move(token));
    }
    // Gives false if there is no connection to continue; the caller then needs Connect().
    Task<bool> Reuse(CancellationToken token) override;
    // Makes the next start find a server anew.
    void ForgetConnection() { _connection = nullptr; }

private:
    Task<ConnectionSettings> FindServer(CancellationToken token) override;

    const Ref<MessagingMatcher> _matcher;
    const Ref<MessagingObserver> _observer;
    const std::string _tenantId;
    // Gathered once, when the connector is made, and sent with each connection.
    const OrderedMap<std::string, std::optional<std::string>> _clientInfo =
        CreateClientInfo(ClientInfo::OfThisDevice());
    // Empty before the first success and after ForgetConnection().
    Ref<ICorbelClient> _connection;
};

}  // namespace Messaging::V6
