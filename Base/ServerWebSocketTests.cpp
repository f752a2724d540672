/*
 * Runs real WebSockets between an HttpServer and a blocking Beast client over loopback. The
 * handler echoes what it gets, except for two words that make it cut or close, so a test steers
 * the server by what it sends. After a test the fixture stops the server and checks that no
 * coroutine is left.
 */
#include <gmock/gmock.h>

#include <boost/asio/read.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>

#include "Base/HttpServer.h"
#include "Base/Testing/Settle.h"

namespace Base {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = boost::beast::websocket;

// A server whose sockets do what a message tells them, and a client that blocks.
class ServerWebSocketTests : public testing::Test {
protected:
    ServerWebSocketTests() { _server->Start(); }
    ~ServerWebSocketTests() override {
        // Stopping ends the sockets that handlers still read from; otherwise their coroutines
        // would be counted below.
        _server->Stop();
        Workers::WaitUntilQuiet();
        EXPECT_EQ(LiveCoroutines(), 0);
    }

    static Task<HttpAnswer> Handle(Ref<HttpCall> call) {
        auto socket = co_await call->AcceptWebSocket({.Protocol = "echo", .IsCompressed = true});
        while (auto message = co_await socket->Read()) {
            if (message->Content == "cut") {
                // The start of a frame of five bytes.
                socket->Cut(
                    "\x82\x05"
                    "ab");
            } else if (message->Content == "close") {
                co_await socket->Close(1001, "enough");
            } else {
                co_await socket->Write(std::move(*message));
            }
        }
        co_return HttpAnswer{};
    }

    void Connect(bool isCompressed = false) {
        // Replaces the client of an earlier round, whose socket closes with it.
        _client.emplace(_loop);
        auto& socket = beast::get_lowest_layer(*_client);
        socket.connect({asio::ip::make_address("127.0.0.1"), _server->Port()});
        websocket::permessage_deflate compression;
        compression.client_enable = isCompressed;
        _client->set_option(compression);
        websocket::response_type response;
        _client->handshake(response, "localhost", "/socket");
        EXPECT_EQ(response["Sec-WebSocket-Protocol"], "echo");
    }
    std::string Exchange(const std::string& text) {
        _client->write(asio::buffer(text));
        return Read();
    }
    // Gives the error's text in place of a message, so tests can compare either.
    std::string Read() {
        beast::flat_buffer buffer;
        beast::error_code error;
        _client->read(buffer, error);
        return error ? error.message() : beast::buffers_to_string(buffer.data());
    }

    Ref<HttpServer> _server = Make<HttpServer>(Handle, HttpServerOptions{.OnError = [](auto&) {}});
    // Declared before the client, so that it outlives the client's socket.
    asio::io_context _loop;
    std::optional<websocket::stream<asio::ip::tcp::socket>> _client;
};

TEST_F(ServerWebSocketTests, MessagesGoBothWays) {
    for (bool isCompressed : {false, true}) {
        Connect(isCompressed);
        EXPECT_EQ(Exchange("hello"), "hello");
        std::string large(1 << 20, 'x');
        EXPECT_EQ(Exchange(large), large);
        // The length leaves out the literal's final zero, with which the handler wouldn't
        // recognise the word and would echo it.
        _client->write(asio::buffer("close", 5));
        // The close frame is taken in by reading; only then does the client know the reason.
        Read();
        EXPECT_EQ(_client->reason().code, 1001);
        EXPECT_EQ(_client->reason().reason, "enough");
    }
}

TEST_F(ServerWebSocketTests, ConnectionsCanBeCut) {
    Connect();
    _client->write(asio::buffer("cut", 3));
    // Two of the five announced bytes came, so no message is complete.
    EXPECT_EQ(Read(), "End of file");

    beast::error_code error;
    // A client that doesn't ask for a WebSocket gets none. When the server stops, the other WebSockets end.
    asio::ip::tcp::socket other(_loop);
    other.connect({asio::ip::make_address("127.0.0.1"), _server->Port()});
    asio::write(other,
                asio::buffer(std::string("GET /socket HTTP/1.1\r\nHost: localhost\r\nConnection: close\r\n\r\n")));
    std::string text;
    // Reads until the server closes the connection, as the request asks.
    asio::read(other, asio::dynamic_buffer(text), error);
    EXPECT_THAT(text, testing::StartsWith("HTTP/1.1 500"));
    Connect();
    _server->Stop();
    // Any error will do; an empty text would mean an empty message.
    EXPECT_NE(Read(), "");
}

}  // namespace Base
