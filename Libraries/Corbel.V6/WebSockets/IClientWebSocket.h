#pragma once

#include <vector>

#include "Base/Cancellation.h"
#include "Base/HeaderMap.h"
#include "Base/Uri.h"

namespace Corbel::V6 {

using namespace Base;

struct SocketMessage {
    std::string Content;
    // Packed by "permessage-deflate"; a socket neither packs nor unpacks.
    bool IsCompressed = false;
    bool IsText = false;
};

// What a client asks the server for.
struct ClientWebSocketOptions {
    HeaderMap Headers;
    std::vector<std::string> SubProtocols;
    // An extension, and its parameters behind it.
    std::vector<std::string> Extensions;
    // Called for all that arrives, before a message is complete.
    std::function<void()> OnDataReceived;
};

// What the server agreed to.
struct WebSocketAgreement {
    std::string SubProtocol;
    std::vector<std::string> Extensions;

    bool Has(std::string_view extension) const { return std::ranges::find(Extensions, extension) != Extensions.end(); }
};

// One connection. It is for one thread, as that of a TaskRunner, with one reader at a time. Errors are
// WebSocketExceptions and IoErrors.
class IClientWebSocket {
public:
    virtual ~IClientWebSocket() = default;

    // Once, to a "ws" or "wss" address.
    virtual Task<WebSocketAgreement> ConnectAsync(Uri uri, ClientWebSocketOptions options, CancellationToken token) = 0;
    // Cancelled when a part is out already, it ends the connection.
    virtual Task<> SendAsync(SocketMessage message, CancellationToken token) = 0;
    virtual Task<SocketMessage> ReceiveAsync(CancellationToken token) = 0;
    // Takes leave, if that hasn't happened; the server may go on sending.
    virtual Task<> CloseOutputAsync(CancellationToken token) = 0;
    // Ends the connection, or the attempt to open it.
    virtual void Dispose() = 0;
};

}  // namespace Corbel::V6
