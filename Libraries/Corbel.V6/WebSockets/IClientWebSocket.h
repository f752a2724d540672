#pragma once

#include <vector>

#include "Base/Cancellation.h"
#include "Base/HeaderMap.h"
#include "Base/Uri.h"

namespace Corbel::V6 {

using namespace Base;

struct SocketMessage {
    std::string Content;
    // Whether the content is compressed by "permessage-deflate". A socket neither compresses nor decompresses it.
    bool IsCompressed = false;
    bool IsText = false;
};

// What a client asks the server for.
struct ClientWebSocketOptions {
    HeaderMap Headers;
    std::vector<std::string> SubProtocols;
    // The name of an extension, followed by its parameters.
    std::vector<std::string> Extensions;
    // Called whenever data arrives, even before a message is complete.
    std::function<void()> OnDataReceived;
};

// What the server agreed to.
struct WebSocketAgreement {
    std::string SubProtocol;
    std::vector<std::string> Extensions;

    bool Has(std::string_view extension) const { return std::ranges::find(Extensions, extension) != Extensions.end(); }
};

// One connection, for use on one thread, such as that of a TaskRunner, with one reader at a time. Errors are
// WebSocketExceptions and IoErrors.
class IClientWebSocket {
public:
    virtual ~IClientWebSocket() = default;

    // May be called once, with a "ws" or "wss" address.
    virtual Task<WebSocketAgreement> ConnectAsync(Uri uri, ClientWebSocketOptions options, CancellationToken token) = 0;
    // If this is cancelled when a part of the message has already been sent, the connection ends.
    virtual Task<> SendAsync(SocketMessage message, CancellationToken token) = 0;
    virtual Task<SocketMessage> ReceiveAsync(CancellationToken token) = 0;
    // Tells the server that the client sends nothing more. The server may go on sending.
    virtual Task<> CloseOutputAsync(CancellationToken token) = 0;
    // Ends the connection, or the attempt to open it.
    virtual void Dispose() = 0;
};

}  // namespace Corbel::V6
