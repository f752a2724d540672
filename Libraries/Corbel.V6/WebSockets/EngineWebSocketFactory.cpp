/*
 * Creates a new ClientWebSocket at each call and gives it the factory's own proxy provider.
 */
#include "Libraries/Corbel.V6/WebSockets/EngineWebSocketFactory.h"

#include "Libraries/Corbel.V6/WebSockets/ClientWebSocket.h"

namespace Corbel::V6 {

Ref<IClientWebSocket> EngineWebSocketFactory::Create(Ref<ICorbelLoggerFactory> loggerFactory) {
    return Make<ClientWebSocket>(loggerFactory, _proxyProvider);
}

}  // namespace Corbel::V6
