#pragma once

#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http/empty_body.hpp>
#include <boost/beast/http/message.hpp>

#include "Base/ServerWebSocket.h"

namespace Base {

using AcceptedWebSocket = Ref<CompletionSource<Ref<ServerWebSocket>>>;

// Answers a request with an upgrade. From then on the stream belongs to the socket, and ends with the token. Runs on
// the stream's own thread.
void AcceptWebSocket(boost::beast::tcp_stream stream,
                     boost::beast::http::request<boost::beast::http::empty_body> request,
                     const WebSocketOptions& options, const CancellationToken& stopping, AcceptedWebSocket accepted);

}  // namespace Base
