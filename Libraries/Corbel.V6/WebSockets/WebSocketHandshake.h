#pragma once

#include "Libraries/Corbel.V6/WebSockets/IClientWebSocket.h"

// The texts by which an HTTP connection becomes a WebSocket, or a way through a proxy.
namespace Corbel::V6::WebSocketHandshake {

// Each connection needs a new key.
std::string CreateKey();

std::string Request(const Uri& uri, const ClientWebSocketOptions& options, const std::string& key);
// Reads the server's answer up to its empty line. Throws a WebSocketException unless the server agrees.
WebSocketAgreement ReadResponse(std::string_view response, const ClientWebSocketOptions& options,
                                const std::string& key);

std::string TunnelRequest(const Uri& uri);
// Throws a WebSocketException unless the proxy opens the way.
void CheckTunnelResponse(std::string_view response);

// Returns the text without what may be secret: the request's query, and cookies.
std::string ForLogs(std::string_view text);

}  // namespace Corbel::V6::WebSocketHandshake
