/*
 * Tests the WebSocket client from its handshake texts up to the transport streams built on it. The
 * handshake tests compare plain strings, while the fixtures start a local HTTP server that echoes
 * messages or obeys the few it knows as orders. Connecting, sending and receiving run on a task
 * runner, and the test thread blocks until it has their outcome, so that failures can be compared
 * as text. The transport fixture opens its streams over the same server and socket factory.
 */
#include <gmock/gmock.h>

#include "Base/HttpServer.h"
#include "Base/SystemClock.h"
#include "Base/TaskRunner.h"
#include "Base/Testing/Join.h"
#include "Base/Testing/TlsEcho.h"
#include "Libraries/Corbel.V6/Connection/ConnectionExceptions.h"
#include "Libraries/Corbel.V6/Transport/WebSocketTransport.h"
#include "Libraries/Corbel.V6/WebSockets/EngineWebSocketFactory.h"
#include "Libraries/Corbel.V6/WebSockets/IClientWebSocket.h"
#include "Libraries/Corbel.V6/WebSockets/WebSocketExceptions.h"
#include "Libraries/Corbel.V6/WebSockets/WebSocketHandshake.h"

namespace Corbel::V6 {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(WebSocketHandshake, AsksForWhatTheOptionsSay) {
    ClientWebSocketOptions options{
        .Headers = {{"X-TenantId", "t"}}, .SubProtocols = {"a", "b"}, .Extensions = {"packed", "small"}};
    // The host is put in lower case, the default port 80 is written out and the fragment is
    // dropped. The escapes stay as they are, because a bare & in place of %26 would end the value
    // of c.
    EXPECT_EQ(WebSocketHandshake::Request(Uri::Parse("ws://Some.Host/a%20b?b=1&c=x%26#part"), options, "KEY"),
              "GET /a%20b?b=1&c=x%26 HTTP/1.1\r\n"
              "Host: some.host:80\r\n"
              "Connection: Upgrade\r\n"
              "Upgrade: websocket\r\n"
              "Sec-WebSocket-Version: 13\r\n"
              "Sec-WebSocket-Key: KEY\r\n"
              "Sec-WebSocket-Extensions: packed; small\r\n"
              "X-TenantId: t\r\n"
              "Sec-WebSocket-Protocol: a, b\r\n"
              "\r\n");
    // Without a path the request line gets a slash. The IPv6 host keeps its brackets, which tell
    // the port 443 apart from the address.
    auto text = WebSocketHandshake::Request(Uri::Parse("wss://[::1]?s=secret"), {.Headers = {{"Cookie", "mine"}}}, "");
    EXPECT_THAT(text, HasSubstr("GET /?s=secret HTTP/1.1\r\nHost: [::1]:443\r\n"));
    // The query and the cookie have to go, but the host stays, so that a log still tells which
    // server was asked.
    auto logged = WebSocketHandshake::ForLogs(text);
    EXPECT_THAT(logged, AllOf(HasSubstr("[::1]"), Not(HasSubstr("secret")), Not(HasSubstr("mine"))));
    // A line break inside a value would end the header and make the rest a header of its own, here
    // a second Host.
    options.Headers.Set("X-TenantId", "t\r\nHost: other");
    EXPECT_THROW(WebSocketHandshake::Request(Uri::Parse("ws://a"), options, ""), ArgumentError);
}

TEST(WebSocketHandshake, AgreesOnlyWithAWebSocketServer) {
    ClientWebSocketOptions options{.SubProtocols = {"v12.stomp"}};
    // A status line without a reason phrase has to be accepted, and so do header names and values
    // in another case.
    const std::string upgrade = "HTTP/1.1 101\r\nupgrade: WebSocket\r\nConnection: upgrade\r\n";
    // This value is derived from the key that the lambda below passes in, so the two can only be
    // changed together.
    const std::string accept = "Sec-WebSocket-Accept: s3pPLMBiTxaQ9kYGzzhZRbK+xOo=\r\n";
    auto read = [&](const std::string& response) {
        return WebSocketHandshake::ReadResponse(response, options, "dGhlIHNhbXBsZSBub25jZQ==");
    };
    // The last header has no line break after it, and the reader must still take it.
    auto agreement = read(upgrade + accept +
                          "Sec-WebSocket-Protocol: V12.STOMP\r\n"
                          "Sec-WebSocket-Extensions: permessage-deflate; a=1,, b\r\nSec-WebSocket-Extensions: c");
    // The protocol comes back as the options spell it, not as the server does.
    EXPECT_EQ(agreement.SubProtocol, "v12.stomp");
    // Both extension headers end up in one list, split at semicolons and commas alike. The empty
    // entry between the two commas is left out.
    EXPECT_THAT(agreement.Extensions, ElementsAre("permessage-deflate", "a=1", "b", "c"));

    // Each answer stands beside a part of the text that its exception must give. The status line
    // takes 12 characters and its line break two, so upgrade.substr(14) repeats just the headers.
    const std::pair<std::string, std::string> refused[] = {
        {"", "Empty status line"},
        {"HTTP/1.0 101 Switching Protocols", "Wrong status line 'HTTP/1.0 101"},
        {"HTTP/1.1 1x1 OK", "Wrong status line"},
        {"HTTP/1.1 10", "Wrong status line"},
        {"HTTP/1.1 401 No", "InvalidRequestException : Received 401"},
        {"HTTP/1.1 503 Busy", "Wrong status code '503'"},
        {upgrade, "Sec-WebSocket-Accept not found"},
        {"HTTP/1.1 101\r\n" + accept, "Upgrade not found"},
        {upgrade + "Sec-WebSocket-Accept: other", "'Sec-WebSocket-Accept' header value 'other' is invalid"},
        {upgrade + upgrade.substr(14), "Header 'upgrade' already found"},
        {upgrade + accept + "nonsense", "Invalid header nonsense"},
        {upgrade + accept + "Sec-WebSocket-Protocol: mqtt", "requested 'v12.stomp' protocol(s)"},
    };
    for (const auto& [response, reason] : refused) {
        try {
            read(response);
            // This doesn't throw, so a wrongly accepted answer is noted and the loop goes on. An
            // exception of another type isn't caught below and ends the test as failed.
            ADD_FAILURE() << response;
        } catch (const WebSocketException&) {
            EXPECT_THAT(Describe(std::current_exception()), HasSubstr(reason));
        }
    }

    WebSocketHandshake::CheckTunnelResponse("HTTP/1.1 200 Connection established");
    // The code 2000 begins with 200, so comparing just the first three digits would let it
    // through.
    for (auto response : {"", "HTTP/1.1 2000", "HTTP/1.1 407 Proxy Authentication Required"}) {
        EXPECT_THROW(WebSocketHandshake::CheckTunnelResponse(response), WebSocketException);
    }
}

// A server that sends back what it gets, or does what a message tells it.
class WebSocketTests : public testing::Test {
protected:
    WebSocketTests() { _server->Start(); }
    ~WebSocketTests() override {
        // The order matters: server and runner stop first, so that nothing starts new work while
        // the workers come to rest. A coroutine that is still suspended after that has leaked, and
        // the count makes the test fail.
        _server->Stop();
        _runner->Stop();
        Workers::WaitUntilQuiet();
        EXPECT_EQ(LiveCoroutines(), 0);
    }

    // Serves one connection. It refuses /closed before any upgrade, and otherwise reads until
    // Read() gives nothing. A message that is no order goes back as it came.
    static Task<HttpAnswer> Handle(Ref<HttpCall> call) {
        if (call->Path == "/closed") {
            co_return HttpAnswer{.Status = 403};
        }
        auto socket = co_await call->AcceptWebSocket({.Protocol = "v12.stomp", .IsCompressed = true});
        while (auto message = co_await socket->Read()) {
            if (message->Content == "tenant") {
                // The header belongs to the request that opened the socket, so the reply shows
                // what the client sent while connecting.
                message->Content = call->Headers.Get("X-TenantId").value_or("none");
            } else if (message->Content == "close") {
                co_await socket->Close(1001);
                continue;
            } else if (message->Content.starts_with("raw:")) {
                // The bytes after the four characters of the prefix are frames written by hand, so
                // a test can send what a proper server would not. No echo follows.
                socket->Cut(message->Content.substr(4));
                continue;
            }
            co_await socket->Write(std::move(*message));
        }
        co_return HttpAnswer{};
    }

    // Blocks the test thread until the function's task has ended. A failure isn't thrown here but
    // stays in the outcome, until Rethrow() is called on it or its Error() is examined.
    template <class TFunction>
    auto OnRunner(TFunction function) {
        return Join(_runner->Run(std::move(function)));
    }
    Uri Address(const std::string& path = "/socket") const {
        return Uri::Parse("ws://127.0.0.1:" + std::to_string(_server->Port()) + path);
    }

    // Tests break connections on purpose, so errors that the server reports are dropped.
    Ref<HttpServer> _server = Make<HttpServer>(Handle, HttpServerOptions{.OnError = [](auto&) {}});
    Ref<TaskRunner> _runner = Make<TaskRunner>();
    Ref<ICorbelLoggerFactory> _loggerFactory = std::make_shared<CorbelLoggerFactory>();
    Ref<IWebSocketFactory> _factory =
        std::make_shared<EngineWebSocketFactory>(std::make_shared<NullWebSocketProxyProvider>());
};

TEST_F(WebSocketTests, ASocketReadsWhatServersMaySend) {
    using namespace std::string_literals;
    // Uses a new socket for each text, because most of the frames below end the connection.
    // Failing to connect or send throws at once, while a failure to receive becomes the returned
    // text.
    auto exchange = [&](const std::string& text) {
        auto socket = _factory->Create(_loggerFactory);
        OnRunner([&] { return socket->ConnectAsync(Address(), {.SubProtocols = {"v12.stomp"}}, {}); }).Rethrow();
        OnRunner([&] { return socket->SendAsync({text}, {}); }).Rethrow();
        auto received = OnRunner([&] { return socket->ReceiveAsync({}); });
        OnRunner([&] { socket->Dispose(); });
        return received.IsCompleted() ? received.Value().Content : Describe(received.Error());
    };
    // The sizes cover each way in which a frame can write its length.
    for (auto size : {0, 125, 126, 0xFFFF, 0x10000, 3 << 20}) {
        // Up to 125 the length fits into the header's second byte, from 126 to 65535 it takes two
        // more bytes, and above that eight.
        EXPECT_EQ(exchange(std::string(size, 'x')).size(), size);
    }
    // The message comes in two frames, with a ping and a pong between them.
    EXPECT_EQ(exchange("raw:\x02\x03one\x89\x01?\x8A\x00\x00\x00\x80\x03two"s), "onetwo");

    // The first byte holds the final flag 0x80, the packed flag 0x40 and the frame's kind, the
    // second the mask flag and the length. In a close frame the code follows: 03 E9 is 1001 and 0F
    // A0 is 4000. The last entry announces 0x04000001 bytes, one more than 64 MiB, and is refused
    // by its header alone. Texts with zero bytes need the s suffix, and some literals are split
    // because \x01a would be read as a single escape.
    const std::pair<std::string, std::string> refused[] = {
        {"\x88\x02\x03\xE9", "Websocket closed with error: EndpointUnavailable."},
        {"\x88\x00"s, "Websocket closed with error: Empty."},
        {"\x88\x02\x0F\xA0"s, "Websocket closed with error: 4000."},
        {"\x82\x05"s + "ab", "ended the connection"},
        {"\xC2\x01" + "a"s, "belongs to no message"},  // packed, though nobody asked for that
        {"\x80\x01" + "a"s, "belongs to no message"},
        {"\x02\x01" + "a\x82\x01"s + "a", "belongs to no message"},
        {"\x82\x81" + "abcde"s, "invalid frame"},  // masked
        {"\x83\x01" + "a"s, "invalid frame"},
        {"\x09\x01" + "a"s, "invalid frame"},
        {"\x82\x7F\x00\x00\x00\x00\x04\x00\x00\x01"s, "too long"},
    };
    for (const auto& [bytes, reason] : refused) {
        EXPECT_THAT(exchange("raw:" + bytes), HasSubstr(reason));
    }
}

TEST_F(WebSocketTests, ASocketConnectsOnceAndToTheRightServer) {
    auto connect = [&](const Uri& uri) {
        auto socket = _factory->Create(_loggerFactory);
        return Describe(OnRunner([&] { return socket->ConnectAsync(uri, {}, {}); }).Error());
    };
    TlsEcho untrusted("DNS:localhost");
    EXPECT_THAT(connect(Uri::Parse("wss://localhost:" + std::to_string(untrusted.Port()))), HasSubstr("SSL"));
    // Names under .invalid are reserved and don't resolve, so this fails at the lookup.
    EXPECT_THAT(connect(Uri::Parse("ws://no-such-name.invalid")), HasSubstr("Host"));
    EXPECT_THAT(connect(Uri::Parse("http://localhost")), HasSubstr("Only Uris starting with"));

    auto socket = _factory->Create(_loggerFactory);
    // Receiving too early fails but doesn't use the socket up: the same one starts to connect
    // next.
    EXPECT_THAT(Describe(OnRunner([&] { return socket->ReceiveAsync({}); }).Error()), HasSubstr("not connected"));
    // If the socket is disposed while it connects, connecting fails.
    auto connecting = _runner->Run([&] {
        // Both calls are made in one function, so the socket is disposed before anything waits for
        // the task.
        auto task = socket->ConnectAsync(Address(), {}, {});
        socket->Dispose();
        return task;
    });
    EXPECT_THAT(Describe(Join(connecting).Error()), HasSubstr("ObjectDisposedException"));

    socket = _factory->Create(_loggerFactory);
    CancellationSource cancelling;
    // If the server answers quickly, connecting succeeds before it is cancelled.
    auto cancelled = _runner->Run(
        [&] { return socket->ConnectAsync(Address(), {.SubProtocols = {"v12.stomp"}}, cancelling.Token()); });
    // Called from the test thread, this races with the connection on the runner. Connected and
    // cancelled are both fine below, and only a failure is wrong.
    cancelling.Cancel();
    auto outcome = Join(cancelled);
    EXPECT_FALSE(outcome.IsFailed()) << Describe(outcome.Error());
    // Holds for either outcome: a cancelled attempt counts as a start too, so a socket can't be
    // connected again.
    EXPECT_THAT(Describe(OnRunner([&] { return socket->ConnectAsync(Address(), {}, {}); }).Error()),
                HasSubstr("already been started"));
}

class WebSocketTransportTests : public WebSocketTests {
protected:
    Ref<IStream<std::string>> Open(CorbelClientSettings settings, const std::string& path = "/socket") {
        auto timeouts = Make<TimeoutExecutor>(_loggerFactory, Make<Delays>());
        auto factory = Make<WebSocketTransportStreamFactory>(_loggerFactory, std::move(settings), _factory, timeouts);
        return factory->CreateTransportStream({.Uri = Address(path), .OnDataReceived = [this] { _received++; }});
    }
    void Start(const Ref<IStream<std::string>>& stream) {
        OnRunner([&] { return stream->Start({}); }).Rethrow();
    }
    // Returns the reply or the text of the failure, so one matcher serves both. After a failed
    // write it doesn't read, as no reply would come.
    std::string Exchange(const Ref<IStream<std::string>>& stream, const std::string& text) {
        auto written = OnRunner([&] { return stream->WriteAsync(text, {}); });
        if (!written.IsCompleted()) {
            return Describe(written.Error());
        }
        auto read = OnRunner([&] { return stream->ReadAsync({}); });
        return read.IsCompleted() ? read.Value() : Describe(read.Error());
    }
    void Dispose(const Ref<IStream<std::string>>& stream) {
        OnRunner([&] { return stream->DisposeAsync(); }).Rethrow();
    }

    // Atomic, because the callback needn't run on the test thread, which reads the count.
    std::atomic<int> _received = 0;
};

TEST_F(WebSocketTransportTests, MessagesGoPackedAndPlain) {
    for (bool isPacked : {false, true}) {
        // An empty tenant must send no header at all, which the server's answer "none" shows.
        CorbelClientSettings settings{.TenantId = isPacked ? "t" : ""};
        if (isPacked) {
            // With this limit "tenant" and the texts of 0 and 5 characters go plain and the two
            // longer ones packed, so both kinds share one connection.
            settings.CompressionPolicy = [](const std::string& message) { return message.size() > 10; };
        }
        auto stream = Open(settings);
        Start(stream);
        EXPECT_EQ(Exchange(stream, "tenant"), isPacked ? "t" : "none");
        for (auto size : {0, 5, 50, 1 << 20}) {
            std::string text(size, 'x');
            EXPECT_EQ(Exchange(stream, text), text);
        }
        // Five replies have come in by now, one for the tenant and four for the sizes. The count
        // isn't reset between the rounds, so it can be higher.
        EXPECT_GE(_received, 5);
        EXPECT_THAT(Exchange(stream, "close"), HasSubstr("TransportException : Websocket closed with error: Endpoint"));
        Dispose(stream);
    }
}

TEST_F(WebSocketTransportTests, FailuresSayWhetherToTryAgain) {
    auto stream = Open({}, "/closed");
    auto refused = OnRunner([&] { return stream->Start({}); }).Error();
    EXPECT_THAT(Describe(refused), HasSubstr("TransportInvalidRequestException : Web socket connection not available"));
    // The server answered and said no, so asking again would not help. Below nobody answers, which
    // may pass, and that failure has to stay retryable.
    EXPECT_TRUE(IsNotRetryableException(refused));
    Dispose(stream);

    // The fixture's destructor stops the server again, so Stop() has to bear a second call.
    _server->Stop();
    stream = Open({});
    refused = OnRunner([&] { return stream->Start({}); }).Error();
    EXPECT_THAT(Describe(refused), HasSubstr("TransportConnectException : Connect to web socket failed"));
    EXPECT_FALSE(IsNotRetryableException(refused));
    Dispose(stream);
}

}  // namespace Corbel::V6
