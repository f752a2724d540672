#pragma once

#include "Libraries/Corbel.V6/Clients/MessageCodec.h"
#include "Libraries/Corbel.V6/ICorbelClient.h"
#include "Libraries/Corbel.V6/Streams/Codecs/StreamCodec.h"
#include "Libraries/Corbel.V6/Threading/AsyncCondition.h"

namespace Corbel::V6 {

struct ClientConnectorServices {
    Ref<ICorbelLoggerFactory> LoggerFactory;
    Ref<IDelays> Delays;
    Ref<AsyncCondition> Network;  // new connections wait for it
    Ref<ICorbelClientFactory> Connections;
    Ref<ClientObserver> Observer;
};

// Connects a client to its server. Each kind of client finds its server in its own way, in FindServer().
class ClientConnector : public Object {
protected:
    ClientConnector(ClientConnectorServices services, TimeSpan retryDelay)
        : _services(std::move(services)),
          _log(_services.LoggerFactory->Create<ClientConnector>()),
          _retryDelay(retryDelay) {}

    ClientObserver& Observer() const { return *_services.Observer; }
    const Ref<IDelays>& Delays() const { return _services.Delays; }

    // Tries again until it succeeds or is cancelled.
    Task<Ref<ICorbelClient>> ConnectUntilSuccess(CancellationToken token);
    // A failed attempt leaves nothing open.
    Task<Ref<ICorbelClient>> TryToConnect(CancellationToken token);
    template <class TMessage>
    Ref<IStream<TMessage>> MessagesOf(Ref<ICorbelClient> connection) const {
        return Make<StreamCodec<TMessage, CorbelMessage>>(
            _services.LoggerFactory,
            std::make_shared<MessageCodec<TMessage>>(_services.LoggerFactory, _services.Observer),
            std::move(connection));
    }

private:
    virtual Task<ConnectionSettings> FindServer(CancellationToken token) = 0;

    const ClientConnectorServices _services;
    const Ref<const CorbelLogger> _log;
    const TimeSpan _retryDelay;
};

}  // namespace Corbel::V6
