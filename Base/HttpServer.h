#pragma once

#include <atomic>
#include <functional>
#include <string>
#include <vector>

#include "Base/HeaderMap.h"
#include "Base/ServerWebSocket.h"
#include "Base/Task.h"
#include "Base/Threads.h"

namespace Base {

struct HttpAnswer {
    int Status = 200;
    HeaderMap Headers;
    std::string Body;
    // The connection ends within the answer.
    bool IsCut = false;
};

namespace Detail {

// Where a call came from.
class HttpConnection {
public:
    virtual ~HttpConnection() = default;
    virtual Task<Ref<ServerWebSocket>> Upgrade(WebSocketOptions options) = 0;
};

}  // namespace Detail

// A request as it arrived.
class HttpCall : public Object {
public:
    std::string Method;
    std::string Path;  // decoded
    std::vector<std::pair<std::string, std::string>> Query;
    HeaderMap Headers;
    std::string Body;
    // Cancelled when the server stops.
    CancellationToken Token;
    std::uint16_t ClientPort = 0;

    // The first value of that name.
    std::optional<std::string> QueryValue(std::string_view name) const;

    // For an answer that waits for time to pass or for the main thread: until the hold ends, a stepped run in this
    // process goes on without it.
    [[nodiscard]] Subscription Hold() const;

    // For the handler: whether the client has gone and nobody gets the answer. A server notices that only with the
    // option OneAtATime, where such a call would hold up the next one for nothing.
    bool IsAbandoned() const { return _isAbandoned; }

    // Accepts a WebSocket in place of an answer; what the handler then returns is ignored. Throws an IoError if the
    // client didn't ask for one.
    Task<Ref<ServerWebSocket>> AcceptWebSocket(WebSocketOptions options = {});

private:
    friend class HttpServer;
    Weak<Detail::HttpConnection> _connection;
    std::atomic<bool> _isAbandoned = false;
};

using HttpHandler = std::function<Task<HttpAnswer>(Ref<HttpCall> call)>;

struct HttpServerOptions {
    std::string Address = "127.0.0.1";
    std::uint16_t Port = 0;   // 0 takes a free one
    bool OneAtATime = false;  // else calls are answered concurrently
    std::size_t MaxHeaderSize = 64 << 10;
    std::size_t MaxBodySize = 16 << 20;
    TimeSpan RequestLimit = Seconds(30);  // for a request to arrive
    // Gets what failed: a handler, a broken connection.
    std::function<void(const std::exception_ptr&)> OnError = ReportUnhandled;
};

// Answers requests with a coroutine that runs on the workers; await MainThread() for what touches the game, within a
// Hold(). A handler that fails gives 500. Web pages of other servers get 403, and so does who calls a server on
// loopback by any name but "localhost".
class HttpServer : public Object {
public:
    explicit HttpServer(HttpHandler handler, HttpServerOptions options = {});
    ~HttpServer() override;

    // Throws an IoError when the port is taken.
    void Start();
    std::uint16_t Port() const;
    // Cancels the handlers' token, answers 503 to what is open, and waits until that is sent.
    void Stop();
    void Dispose() override { Stop(); }

private:
    class State;
    class Session;
    Ref<State> _state;
};

}  // namespace Base
