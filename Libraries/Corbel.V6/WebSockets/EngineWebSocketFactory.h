#pragma once

#include "Libraries/Corbel.V6/WebSockets/IWebSocketFactory.h"
#include "Libraries/Corbel.V6/WebSockets/IWebSocketProxyProvider.h"

namespace Corbel::V6 {

// Makes sockets that speak the WebSocket protocol themselves, over TCP or TLS.
class EngineWebSocketFactory : public IWebSocketFactory {
public:
    explicit EngineWebSocketFactory(Ref<IWebSocketProxyProvider> proxyProvider)
        : _proxyProvider(std::move(proxyProvider)) {}
    Ref<IClientWebSocket> Create(Ref<ICorbelLoggerFactory> loggerFactory) override;

private:
    const Ref<IWebSocketProxyProvider> _proxyProvider;
};

}  // namespace Corbel::V6
