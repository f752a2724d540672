#include "Base/HttpServer.h"

#include <fcntl.h>

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket/rfc6455.hpp>

#include <thread>

#include "Base/HttpWork.h"
#include "Base/ServerWebSocketConnection.h"
#include "Base/Uri.h"

namespace Base {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = boost::beast::http;
using tcp = asio::ip::tcp;

// What the server, its connections and running handlers share.
class HttpServer::State : public std::enable_shared_from_this<State> {
public:
    State(HttpHandler handler, HttpServerOptions options) : Handler(std::move(handler)), Options(std::move(options)) {}

    void Report(const char* what, const beast::error_code& error) const {
        Options.OnError(std::make_exception_ptr(IoError(std::string(what) + ": " + error.message())));
    }
    void Accept();
    void Run() {
        while (true) {
            try {
                Loop.run();
                return;
            } catch (...) {
                Options.OnError(std::current_exception());
            }
        }
    }

    const HttpHandler Handler;
    const HttpServerOptions Options;
    AsyncLock Turn;
    CancellationSource Stopping;
    asio::io_context Loop{1};
    tcp::acceptor Acceptor{Loop};
    asio::steady_timer Pause{Loop};
    // Only used on the loop's thread.
    std::vector<Weak<Session>> Sessions;
    std::thread Thread;
};

// One connection. Its steps run on the loop's thread, the handler does not.
class HttpServer::Session : public std::enable_shared_from_this<Session>, public Detail::HttpConnection {
public:
    Session(Ref<State> server, tcp::socket socket) : _server(std::move(server)), _stream(std::move(socket)) {}

    void Read() {
        if (_server->Stopping.IsCancelled()) {
            return _stream.close();
        }
        _isIdle = true;
        _parser.emplace();
        _parser->header_limit(_server->Options.MaxHeaderSize);
        _parser->body_limit(_server->Options.MaxBodySize);
        _stream.expires_after(std::chrono::duration_cast<std::chrono::nanoseconds>(_server->Options.RequestLimit));
        http::async_read(_stream, _buffer, *_parser, [self = shared_from_this()](auto error, std::size_t) {
            self->_isIdle = false;
            self->OnRead(error);
        });
    }

    Task<Ref<ServerWebSocket>> Upgrade(WebSocketOptions options) override {
        auto upgraded = std::make_shared<CompletionSource<Ref<ServerWebSocket>>>();
        asio::post(_server->Loop, [self = shared_from_this(), options = std::move(options), upgraded] {
            if (!self->_upgrade || std::exchange(self->_isTaken, true)) {
                upgraded->TryFail(std::make_exception_ptr(IoError("The client asked for no WebSocket, or is gone.")));
                return;
            }
            AcceptWebSocket(std::move(self->_stream), std::move(*self->_upgrade), options,
                            self->_server->Stopping.Token(), upgraded);
        });
        return upgraded->Task();
    }

    // Closes the connection unless a request is being answered.
    void CloseIfIdle() {
        if (_isIdle) {
            _stream.close();
        }
    }

private:
    void OnRead(beast::error_code error) {
        if (!_stream.socket().is_open()) {
            // The server has stopped between the last byte and this call.
            return;
        }
        if (error == http::error::body_limit) {
            Refuse(413);
        } else if (error == http::error::header_limit) {
            Refuse(431);
        } else if (error == http::error::end_of_stream || error == asio::error::operation_aborted ||
                   error == beast::error::timeout || error == asio::error::connection_reset) {
            _stream.close();
        } else if (error && error.category() == http::make_error_code(http::error::bad_method).category() &&
                   error != http::error::partial_message) {
            Refuse(400);
        } else if (error) {
            _server->Report("A request broke off", error);
            _stream.close();
        } else {
            Handle();
        }
    }

    void Handle() {
        auto message = _parser->release();
        _keepsAlive = message.keep_alive();
        _isHead = message.method() == http::verb::head;
        auto address = Uri::TryParse("http://server" + std::string(message.target()));
        if (!message.target().starts_with('/') || !address) {
            return Refuse(400);
        }
        auto call = Make<HttpCall>();
        call->Method = std::string(message.method_string());
        call->Path = Uri::Decode(address->Path, false);
        call->Query = std::move(address->Query);
        for (const auto& field : message) {
            call->Headers.Add(std::string(field.name_string()), std::string(field.value()));
        }
        if (IsOfForeignPage(call->Headers)) {
            return Refuse(403);
        }
        call->Body = std::move(message.body());
        call->_connection = weak_from_this();
        _upgrade.reset();
        if (beast::websocket::is_upgrade(message)) {
            _upgrade.emplace(std::move(message.base()));
        }
        call->Token = _server->Stopping.Token();
        beast::error_code ignored;
        call->ClientPort = _stream.socket().remote_endpoint(ignored).port();
        _stream.expires_never();
        if (_server->Options.OneAtATime) {
            WatchClient(call);
        }
        Forget(Answer(shared_from_this(), std::move(call)));
    }

    // Any web page can have its reader's browser send requests here. The browser names the page's server in "Origin",
    // and where it leaves that out, as for a picture, it says in "Sec-Fetch-Site" that the page is another site's.
    // A page can also have its own host name lead to this machine, and then it passes for ours. So a server on loopback
    // answers only to addresses and to "localhost".
    bool IsOfForeignPage(const HeaderMap& headers) const {
        const auto host = headers.Get("Host").value_or("");
        const auto origin = headers.Get("Origin");
        if ((origin && !Text::EqualsIgnoreCase(*origin, "http://" + host)) ||
            headers.Get("Sec-Fetch-Site") == "cross-site") {
            return true;
        }
        const auto name = Uri::TryParse("http://" + host).value_or(Uri()).Host;
        beast::error_code error;
        asio::ip::make_address(name, error);
        return error && name != "localhost" && asio::ip::make_address(_server->Options.Address).is_loopback();
    }

    void WatchClient(const Ref<HttpCall>& call) {
        _stream.socket().async_wait(
            tcp::socket::wait_read, [weak = weak_from_this(), waiting = Weak<HttpCall>(call)](auto error) {
                auto self = weak.lock();
                auto answered = waiting.lock();
                beast::error_code ignored;
                // If there is something to read but no byte, the client has closed the connection. Otherwise it has
                // sent its next request.
                if (self && answered && (error || self->_stream.socket().available(ignored) == 0)) {
                    answered->_isAbandoned = true;
                }
            });
    }

    static Task<HttpAnswer> RunHandler(Ref<State> server, Ref<HttpCall> call) {
        auto token = call->Token;
        AsyncLock::Hold turn;
        if (server->Options.OneAtATime) {
            // The previous call may be waiting for a frame, so no frame must wait for this one.
            auto hold = call->Hold();
            turn = co_await server->Turn.Enter(token);
        }
        co_return co_await Workers::Run([server, call] { return server->Handler(call); }, token);
    }

    static void CheckHeaders(const HeaderMap& headers) {
        for (const auto& [name, value] : headers) {
            if ((name + value).find_first_of("\r\n") != std::string::npos) {
                throw ArgumentError("answer", "A header has no line breaks.");
            }
        }
    }

    static Task<> Answer(Ref<Session> session, Ref<HttpCall> call) {
        auto& server = *session->_server;
        // Keeps the loop running, which otherwise ends when it has nothing left to do.
        auto open = asio::make_work_guard(server.Loop);
        auto outcome =
            co_await Settled(Attached(RunHandler(session->_server, std::move(call)), server.Stopping.Token()));
        HttpAnswer answer;
        try {
            answer = outcome.Value();
            CheckHeaders(answer.Headers);
        } catch (...) {
            auto isStopping = server.Stopping.IsCancelled();
            answer = {.Status = isStopping ? 503 : 500};
            if (!isStopping) {
                server.Options.OnError(std::current_exception());
            }
        }
        asio::post(server.Loop, [session, answer = std::move(answer)]() mutable { session->Write(std::move(answer)); });
    }

    void Refuse(int status) {
        _keepsAlive = false;
        Write({.Status = status});
    }

    void Write(HttpAnswer answer) {
        if (_isTaken) {
            return;
        }
        if (answer.IsCut) {
            return BreakOff();
        }
        _keepsAlive = _keepsAlive && !_server->Stopping.IsCancelled();
        auto message = std::make_shared<http::response<http::string_body>>();
        message->result(answer.Status);
        for (const auto& [name, value] : answer.Headers) {
            message->insert(name, value);
        }
        message->body() = std::move(answer.Body);
        message->keep_alive(_keepsAlive);
        if (answer.Status >= 200 && answer.Status != 204 && answer.Status != 304) {
            message->content_length(message->body().size());
        }
        if (_isHead) {
            message->body().clear();
        }
        _stream.expires_after(std::chrono::duration_cast<std::chrono::nanoseconds>(_server->Options.RequestLimit));
        http::async_write(_stream, *message, [self = shared_from_this(), message](auto error, std::size_t) {
            if (!error && self->_keepsAlive) {
                return self->Read();
            }
            // If the client has left, it doesn't want the answer any more.
            if (error && error != asio::error::broken_pipe && error != asio::error::connection_reset) {
                self->_server->Report("An answer broke off", error);
            }
            self->Close();
        });
    }

    // Sends the first line of an answer before it closes the connection. If nothing at all came on a connection that
    // has been used before, clients would send the request again.
    void BreakOff() {
        static constexpr std::string_view begin = "HTTP/1.1 200 OK\r\n";
        asio::async_write(_stream, asio::buffer(begin),
                          [self = shared_from_this()](auto, std::size_t) { self->_stream.close(); });
    }

    // Reads on for a moment, because a client that is still sending would lose the answer if the connection were cut at
    // once.
    void Close() {
        beast::error_code ignored;
        _stream.socket().shutdown(tcp::socket::shutdown_send, ignored);
        _stream.expires_after(std::chrono::seconds(1));
        Drain();
    }

    void Drain() {
        _buffer.clear();
        _stream.async_read_some(_buffer.prepare(64 << 10), [self = shared_from_this()](auto error, std::size_t) {
            if (error) {
                self->_stream.close();
            } else {
                self->Drain();
            }
        });
    }

    const Ref<State> _server;
    beast::tcp_stream _stream;
    beast::flat_buffer _buffer;
    std::optional<http::request_parser<http::string_body>> _parser;
    bool _keepsAlive = false;
    bool _isHead = false;
    bool _isIdle = false;
    std::optional<http::request<http::empty_body>> _upgrade;  // as the client asked for a WebSocket
    bool _isTaken = false;                                    // whether the WebSocket has taken the connection
};

void HttpServer::State::Accept() {
    Acceptor.async_accept([self = shared_from_this()](auto error, tcp::socket socket) {
        if (error == asio::error::operation_aborted || self->Stopping.IsCancelled()) {
            return;
        }
        if (error) {
            self->Report("A connection failed", error);
            // Usually too many connections are open, and the next try would fail at once.
            self->Pause.expires_after(std::chrono::milliseconds(100));
            self->Pause.async_wait([self](auto) { self->Accept(); });
            return;
        }
        beast::error_code ignored;
        socket.set_option(tcp::no_delay(true), ignored);
        std::erase_if(self->Sessions, [](const auto& session) { return session.expired(); });
        auto session = std::make_shared<Session>(self, std::move(socket));
        self->Sessions.push_back(session);
        session->Read();
        self->Accept();
    });
}

std::optional<std::string> HttpCall::QueryValue(std::string_view name) const {
    auto found = std::ranges::find(Query, name, &std::pair<std::string, std::string>::first);
    return found != Query.end() ? std::optional(found->second) : std::nullopt;
}

Subscription HttpCall::Hold() const {
    return HttpWork::Hold(ClientPort);
}

Task<Ref<ServerWebSocket>> HttpCall::AcceptWebSocket(WebSocketOptions options) {
    auto connection = _connection.lock();
    if (!connection) {
        throw IoError("The client is gone.");
    }
    return connection->Upgrade(std::move(options));
}

HttpServer::HttpServer(HttpHandler handler, HttpServerOptions options)
    : _state(std::make_shared<State>(std::move(handler), std::move(options))) {}

HttpServer::~HttpServer() {
    Stop();
}

void HttpServer::Start() {
    beast::error_code error;
    auto address = asio::ip::make_address(_state->Options.Address, error);
    tcp::endpoint endpoint(address, _state->Options.Port);
    auto& acceptor = _state->Acceptor;
    if (error || acceptor.open(endpoint.protocol(), error) ||
        acceptor.set_option(tcp::acceptor::reuse_address(true), error) || acceptor.bind(endpoint, error) ||
        acceptor.listen(asio::socket_base::max_listen_connections, error)) {
        throw IoError("Can't listen on port " + std::to_string(_state->Options.Port) + ": " + error.message());
    }
    // A browser that this process opens would otherwise keep the port when the process has ended.
    ::fcntl(acceptor.native_handle(), F_SETFD, FD_CLOEXEC);
    _state->Accept();
    _state->Thread = std::thread([state = _state] { state->Run(); });
}

std::uint16_t HttpServer::Port() const {
    beast::error_code ignored;
    return _state->Acceptor.local_endpoint(ignored).port();
}

void HttpServer::Stop() {
    if (!_state->Thread.joinable()) {
        return;
    }
    _state->Stopping.Cancel();
    asio::post(_state->Loop, [state = _state] {
        state->Acceptor.close();
        for (const auto& weak : state->Sessions) {
            if (auto session = weak.lock()) {
                session->CloseIfIdle();
            }
        }
    });
    _state->Thread.join();
}

}  // namespace Base
