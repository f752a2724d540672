#pragma once

#include "Base/ByteStream.h"
#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"
#include "Libraries/Corbel.V6/WebSockets/IClientWebSocket.h"

namespace Corbel::V6 {

// A connection that speaks WebSocket from here on.
struct OpenedWebSocket {
    Ref<IByteStream> Stream;
    std::string Received;  // bytes that came after the handshake
    WebSocketAgreement Agreement;
};

// Looks up the host, and opens a connection: through a proxy if there is one, secured for "wss". Tries the host's
// addresses in turn.
Task<OpenedWebSocket> OpenWebSocket(Uri uri, std::optional<Uri> proxy, ClientWebSocketOptions options,
                                    Ref<const CorbelLogger> log, CancellationToken token);

}  // namespace Corbel::V6
