/*
 * Runs the server's end of a WebSocket on top of Beast. Once the upgrade is answered, a loop on
 * the stream's thread reads messages into a queue, from which Read takes them. Write and Close
 * wait for their turn at a shared lock, post their work to the stream's thread and await a source
 * that a worker completes. Cut skips the lock. Pending operations hold the Connection, so it can
 * outlive the ServerWebSocket.
 */
#include "Base/ServerWebSocket.h"

#include <boost/asio/write.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket.hpp>

#include "Base/AsyncQueue.h"
#include "Base/ServerWebSocketConnection.h"
#include "Base/Threads.h"

namespace Base {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = boost::beast::websocket;

// Everything but the queue and the lock belongs to the stream's thread.
class ServerWebSocket::Connection : public std::enable_shared_from_this<Connection> {
public:
    using Done = Ref<CompletionSource<>>;

    Connection(beast::tcp_stream stream, const WebSocketOptions& options) : _stream(std::move(stream)) {
        websocket::permessage_deflate compression;
        compression.server_enable = options.IsCompressed;
        _stream.set_option(compression);
        // 64 << 20 is 67,108,864 bytes. A larger message fails the read, which ends the queue as
        // if the client had gone.
        _stream.read_message_max(64 << 20);
        if (!options.Protocol.empty()) {
            _stream.set_option(
                websocket::stream_base::decorator([protocol = options.Protocol](websocket::response_type& response) {
                    response.set(beast::http::field::sec_websocket_protocol, protocol);
                }));
        }
    }

    void Accept(beast::http::request<beast::http::empty_body> request, AcceptedWebSocket accepted) {
        auto kept = std::make_shared<beast::http::request<beast::http::empty_body>>(std::move(request));
        _stream.async_accept(*kept, [self = shared_from_this(), kept, accepted](auto error) {
            if (!error) {
                // Reading starts before the ServerWebSocket exists; what comes early waits in the
                // queue.
                self->ReadNext();
            }
            Workers::Post([self, accepted, error] {
                if (error) {
                    accepted->TryFail(ToError(error));
                } else {
                    accepted->TryComplete(Make<ServerWebSocket>(self));
                }
            });
        });
    }

    void CutWhen(CancellationToken stopping) {
        _stopped = std::move(stopping);
        // Held weakly, since a strong reference would let the connection keep itself alive through
        // its own subscription. The token may be cancelled on another thread, so the cut is
        // posted.
        _stopping = _stopped.Register([weak = weak_from_this()] {
            if (auto self = weak.lock()) {
                self->Run([self] { self->Cut(""); });
            }
        });
    }

    // Runs the action on the stream's thread. The action gets a source to complete, which ends this task. If the server
    // has stopped, nobody runs the action, and the task is cancelled.
    template <class TAction>
    Task<> Ask(TAction action) {
        auto done = std::make_shared<CompletionSource<>>();
        auto asked = CancelledBy(done, _stopped);
        Run([action = std::move(action), done = std::move(done)]() mutable { action(done); });
        return asked;
    }

    template <class TAction>
    void Run(TAction action) {
        asio::post(_stream.get_executor(), std::move(action));
    }

    // Needs the Writing turn, since Beast allows one write at a time. The buffer only points into
    // the message, so the handler holds the message until the write is over.
    void Write(Ref<WebSocketMessage> message, const Done& done) {
        _stream.binary(message->IsBinary);
        _stream.async_write(asio::buffer(message->Content),
                            [self = shared_from_this(), message, done](auto error, std::size_t) { End(done, error); });
    }

    void Close(const websocket::close_reason& reason, const Done& done) {
        _stream.async_close(reason, [self = shared_from_this(), done](auto error) { End(done, error); });
    }

    // Writes beneath the WebSocket layer, so the bytes get no frame header. Closing the socket
    // aborts pending operations, and the read loop then ends the queue.
    void Cut(const std::string& lastBytes) {
        auto& socket = beast::get_lowest_layer(_stream).socket();
        beast::error_code ignored;
        asio::write(socket, asio::buffer(lastBytes), ignored);
        socket.close(ignored);
    }

    AsyncQueue<std::optional<WebSocketMessage>> Messages;
    AsyncLock Writing;

private:
    static std::exception_ptr ToError(const beast::error_code& error) {
        return std::make_exception_ptr(IoError("A WebSocket failed: " + error.message()));
    }

    static void End(const Done& done, const beast::error_code& error) {
        Workers::Post([done, error] {
            if (error) {
                done->TryFail(ToError(error));
            } else {
                done->TryComplete();
            }
        });
    }

    void ReadNext() {
        _stream.async_read(_buffer, [self = shared_from_this()](auto error, std::size_t) {
            if (error) {
                // The empty entry stands behind the messages that came before, so a reader gets
                // those first and then the end.
                self->Messages.Push(std::nullopt);
                self->Messages.Close();
                return;
            }
            self->Messages.Push(
                WebSocketMessage{beast::buffers_to_string(self->_buffer.data()), self->_stream.got_binary()});
            // The next read appends: without this, "hello" followed by "x" would arrive as
            // "hellox".
            self->_buffer.clear();
            self->ReadNext();
        });
    }

    websocket::stream<beast::tcp_stream> _stream;
    beast::flat_buffer _buffer;
    CancellationToken _stopped;
    Subscription _stopping;
};

void AcceptWebSocket(beast::tcp_stream stream, beast::http::request<beast::http::empty_body> request,
                     const WebSocketOptions& options, const CancellationToken& stopping, AcceptedWebSocket accepted) {
    auto connection = std::make_shared<ServerWebSocket::Connection>(std::move(stream), options);
    // Both calls need the connection to be shared already, so they can't stand in its constructor.
    // The token comes first, as Ask reads it once the socket is handed out.
    connection->CutWhen(stopping);
    connection->Accept(std::move(request), std::move(accepted));
}

ServerWebSocket::~ServerWebSocket() {
    // The pending read holds the connection, so dropping the reference wouldn't end it; the cut
    // makes that read fail.
    ServerWebSocket::Cut();
}

Task<std::optional<WebSocketMessage>> ServerWebSocket::Read(CancellationToken token) {
    auto message = co_await Quietly(_connection->Messages.Pop(token));
    // Keeps a cancelled read apart from the end of the connection, which also brings no message.
    token.ThrowIfCancelled();
    // Continues on a worker, to leave the thread that serves all connections.
    co_await Workers::Run([] {});
    co_return message ? std::move(*message) : std::nullopt;
}

Task<> ServerWebSocket::Write(WebSocketMessage message) {
    auto turn = co_await _connection->Writing.Enter();
    // Shared, since a stopping server can end the wait while the stream still sends from the text.
    auto kept = std::make_shared<WebSocketMessage>(std::move(message));
    co_await _connection->Ask([connection = _connection, kept](const auto& done) { connection->Write(kept, done); });
}

Task<> ServerWebSocket::Close(std::uint16_t code, std::string reason) {
    auto turn = co_await _connection->Writing.Enter();
    co_await _connection->Ask([connection = _connection, code, reason](const auto& done) {
        connection->Close(websocket::close_reason(websocket::close_code(code), reason), done);
    });
}

// Posts and returns at once, without a turn, so a stuck write can't hold it up. Captures the
// connection rather than `this`, since the destructor calls it too.
void ServerWebSocket::Cut(std::string lastBytes) {
    _connection->Run([connection = _connection, lastBytes = std::move(lastBytes)] { connection->Cut(lastBytes); });
}

}  // namespace Base
