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
    // One of those that the client offers; empty for none.
    std::string Protocol;
    // Packs and unpacks messages if the client offers that.
    bool IsCompressed = false;
};

// The server's end of a WebSocket; see HttpCall::AcceptWebSocket. Dropped, it cuts the connection.
class ServerWebSocket : public Object {
public:
    class Connection;

    explicit ServerWebSocket(Ref<Connection> connection) : _connection(std::move(connection)) {}
    ~ServerWebSocket() override;

    // Nothing once the client has closed or is gone, or the server stops. One reader at a time.
    Task<std::optional<WebSocketMessage>> Read(CancellationToken token = {});
    // Ends when it is sent. Throws an IoError when the client is gone.
    Task<> Write(WebSocketMessage message);
    // Takes leave as the protocol has it.
    Task<> Close(std::uint16_t code = 1000, std::string reason = "");
    // Without a word, but for these bytes, which go out as they are: so a frame can be left unfinished.
    void Cut(std::string lastBytes = "");

private:
    const Ref<Connection> _connection;
};

}  // namespace Base
