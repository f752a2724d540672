#pragma once

#include <optional>
#include <string>

#include "Base/Cancellation.h"
#include "Base/Object.h"

namespace Base {

struct WebSocketMessage {
    std::string Content;
    bool IsBinary = false;
};

struct WebSocketOptions {
    // The protocol to agree on, one of those that the client offers; empty for none.
    std::string Protocol;
    // Packs and unpacks messages if the client offers that.
    bool IsCompressed = false;
};

// The server's end of a WebSocket; see HttpCall::AcceptWebSocket. Releasing it cuts the connection.
class ServerWebSocket : public Object {
public:
    class Connection;

    explicit ServerWebSocket(Ref<Connection> connection) : _connection(std::move(connection)) {}
    ~ServerWebSocket() override;

    // Returns nothing once the client has closed the connection or is gone, or the server stops. Only one reader at a
    // time.
    Task<std::optional<WebSocketMessage>> Read(CancellationToken token = {});
    // Ends when it is sent. Throws an IoError when the client is gone.
    Task<> Write(WebSocketMessage message);
    // Closes the connection as the protocol demands.
    Task<> Close(std::uint16_t code = 1000, std::string reason = "");
    // Cuts the connection without telling the client. `lastBytes` are sent before as they are, for example an
    // unfinished frame.
    void Cut(std::string lastBytes = "");

private:
    const Ref<Connection> _connection;
};

}  // namespace Base
