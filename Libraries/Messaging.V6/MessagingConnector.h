#pragma once

#include "Libraries/Corbel.V6/ICorbelClient.h"
#include "Libraries/Corbel.V6/Settings/ClientInfo.h"
#include "Libraries/Corbel.V6/Streams/Sources/IStreamSourceHandler.h"
#include "Libraries/Corbel.V6/Threading/AsyncCondition.h"
#include "Libraries/Messaging.V6/MessagingMatcher.h"
#include "Libraries/Messaging.V6/MessagingObserver.h"

namespace Messaging::V6 {

// Finds a server and connects to it, and never gives up. A client that was only paused is started again, and goes on
// with its session.
class MessagingConnector : public Object, public IRestartableStreamSourceHandler<MessagingMessage> {
public:
    struct Services {
        Ref<ICorbelLoggerFactory> LoggerFactory;
        Ref<IDelays> Delays;
        Ref<AsyncCondition> Network;  // new connections wait for it
        Ref<MessagingMatcher> Matcher;
        Ref<ICorbelClientFactory> Clients;
        Ref<MessagingObserver> Observer;
    };
    MessagingConnector(Services services, TimeSpan retryDelay, std::string tenantId)
        : _services(std::move(services)),
          _log(_services.LoggerFactory->Create<MessagingConnector>()),
          _retryDelay(retryDelay),
          _tenantId(std::move(tenantId)) {}

    Task<Ref<IStream<MessagingMessage>>> Connect(CancellationToken token) override;
    Task<Ref<IStream<MessagingMessage>>> Reconnect(CancellationToken token) override {
        return Connect(std::move(token));
    }
    Task<bool> Reuse(CancellationToken token) override;
    // The next start finds a server anew.
    void ForgetConnection() { _client = nullptr; }

private:
    Task<Ref<ICorbelClient>> TryToConnect(CancellationToken token);

    const Services _services;
    const Ref<const CorbelLogger> _log;
    const TimeSpan _retryDelay;
    const std::string _tenantId;
    const OrderedMap<std::string, std::optional<std::string>> _clientInfo =
        CreateClientInfo(ClientInfo::OfThisDevice());
    Ref<ICorbelClient> _client;
};

}  // namespace Messaging::V6
