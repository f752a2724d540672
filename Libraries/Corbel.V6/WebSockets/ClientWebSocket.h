#pragma once

#include "Base/AsyncLock.h"
#include "Base/ByteStream.h"
#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"
#include "Libraries/Corbel.V6/WebSockets/IClientWebSocket.h"
#include "Libraries/Corbel.V6/WebSockets/IWebSocketProxyProvider.h"
#include "Libraries/Corbel.V6/WebSockets/WebSocketFrames.h"

namespace Corbel::V6 {

// Speaks the WebSocket protocol over TCP or TLS. It answers the server's pings only while it is being read.
class ClientWebSocket : public Object, public IClientWebSocket {
public:
    // The limit for a message as it is transferred, which may be compressed.
    static constexpr std::size_t MaxMessageSize = 64 << 20;

    ClientWebSocket(const Ref<ICorbelLoggerFactory>& loggerFactory, Ref<IWebSocketProxyProvider> proxyProvider)
        : _log(loggerFactory->Create<ClientWebSocket>()), _proxyProvider(std::move(proxyProvider)) {}

    Task<WebSocketAgreement> ConnectAsync(Uri uri, ClientWebSocketOptions options, CancellationToken token) override;
    Task<> SendAsync(SocketMessage message, CancellationToken token) override;
    Task<SocketMessage> ReceiveAsync(CancellationToken token) override;
    Task<> CloseOutputAsync(CancellationToken token) override;
    void Dispose() override;

private:
    void ThrowUnlessConnected() const;
    Task<> Send(WebSocketFrame frame, CancellationToken token);
    // Returns the message if this frame completes it.
    std::optional<SocketMessage> Take(WebSocketFrame frame);
    void AnswerPing(std::string payload);
    Task<> SendPongs();

    const Ref<const CorbelLogger> _log;
    const Ref<IWebSocketProxyProvider> _proxyProvider;
    bool _hasStarted = false;
    bool _isClosing = false;
    bool _isCompressionAgreed = false;
    CancellationSource _disposing;
    std::function<void()> _onDataReceived;
    Ref<IByteStream> _stream;  // once connected
    AsyncLock _sending;
    WebSocketFrameReader _frames{MaxMessageSize};
    std::optional<SocketMessage> _message;  // a message of which a part is still to come
    std::optional<std::string> _ping;       // the ping to be answered
};

}  // namespace Corbel::V6
