#pragma once

#include "Libraries/Corbel.V6/Auth/ICorbelAuthService.h"
#include "Libraries/Corbel.V6/Http/ICorbelHttpClient.h"
#include "Libraries/Corbel.V6/ICorbelClient.h"
#include "Libraries/Corbel.V6/Stomp/StompSession.h"
#include "Libraries/Corbel.V6/Transport/LongPollingTransport.h"
#include "Libraries/Corbel.V6/WebSockets/IWebSocketFactory.h"

namespace Corbel::V6 {

struct CorbelClientServices {
    Ref<ICorbelLoggerFactory> LoggerFactory;
    Ref<IDelays> Delays;
    Ref<IClock> Clock;
    Ref<ICorbelAuthService> AuthService;
    Ref<IWebSocketFactory> WebSocketFactory;
    // Must have no time limit and no retries of its own.
    Ref<ICorbelHttpClient> LongPollingHttpClient;
    Ref<ICorbelObserver> Observer;
    Ref<IMultipleClientAckObserver> AckObserver = std::make_shared<NullMultipleClientAckObserver>();
    Ref<IAlertEventHandler> AlertEventHandler = std::make_shared<NullAlertEventHandler>();
    // Shared by all clients of the factory, because a new client may continue the session of an old one.
    Ref<MessageHistory> History = std::make_shared<MessageHistory>();
    Ref<LongPollingContext> LongPollingContext = std::make_shared<V6::LongPollingContext>();
    CancellationToken Disposing;  // when cancelled, stops no longer wait for the server's answer
};

// A client does all of its work on the TaskRunner on which it is called.
class CorbelClientFactory : public Object, public ICorbelClientFactory {
public:
    CorbelClientFactory(CorbelClientServices services, CorbelClientSettings settings)
        : _services(std::move(services)), _settings(std::move(settings)) {}

    Ref<ICorbelClient> Create(ConnectionSettings settings) override;

private:
    const CorbelClientServices _services;
    const CorbelClientSettings _settings;
};

}  // namespace Corbel::V6
