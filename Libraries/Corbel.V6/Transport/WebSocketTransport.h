/*
 * Makes transport streams that run over WebSockets. The factory holds what its streams have in
 * common, and each call adds a request and a new socket. Connecting is left to the start of the
 * stream, so making one doesn't touch the network.
 */
#pragma once

#include "Libraries/Corbel.V6/Settings/CorbelClientSettings.h"
#include "Libraries/Corbel.V6/Transport/ITransportStreamFactory.h"
#include "Libraries/Corbel.V6/Utils/TimeoutExecutor.h"
#include "Libraries/Corbel.V6/WebSockets/IWebSocketFactory.h"

namespace Corbel::V6 {

// Sends and receives each message as one WebSocket message, compressed if both sides want that.
class WebSocketTransportStreamFactory : public Object, public ITransportStreamFactory {
public:
    WebSocketTransportStreamFactory(Ref<ICorbelLoggerFactory> loggerFactory, CorbelClientSettings settings,
                                    Ref<IWebSocketFactory> webSocketFactory, Ref<TimeoutExecutor> timeoutExecutor)
        : _loggerFactory(std::move(loggerFactory)),
          _settings(std::move(settings)),
          _webSocketFactory(std::move(webSocketFactory)),
          _timeoutExecutor(std::move(timeoutExecutor)) {}

    Ref<IStream<std::string>> CreateTransportStream(TransportStreamRequest request) override;

private:
    const Ref<ICorbelLoggerFactory> _loggerFactory;
    // Each stream's handler takes its own copy, so it doesn't depend on the factory's lifetime.
    const CorbelClientSettings _settings;
    const Ref<IWebSocketFactory> _webSocketFactory;
    const Ref<TimeoutExecutor> _timeoutExecutor;
};

}  // namespace Corbel::V6
