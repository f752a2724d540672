/*
 * Builds up the stream that frames travel on: TCP to the host or its proxy, a tunnel through that
 * proxy, TLS for "wss", and then the HTTP upgrade. Each step talks over the stream of the step
 * before, so the order is fixed. Both exchanges of heads share one buffer, and what is left in it
 * after the upgrade goes to the caller with the stream.
 */
#include "Libraries/Corbel.V6/WebSockets/WebSocketConnector.h"

#include "Base/TcpStream.h"
#include "Base/TlsStream.h"
#include "Libraries/Corbel.V6/WebSockets/WebSocketExceptions.h"
#include "Libraries/Corbel.V6/WebSockets/WebSocketHandshake.h"

namespace Corbel::V6 {

static Task<Ref<IByteStream>> ConnectToHost(std::string host, std::uint16_t port, CancellationToken token) {
    // Thrown as it is if the lookup returns no addresses. Otherwise the error of the last address
    // tried replaces it.
    auto error = std::make_exception_ptr(IoError("Host '" + host + "' has no address."));
    for (const auto& address : co_await Resolve(host, token)) {
        try {
            co_return co_await TcpStream::Connect(address, port, token);
        } catch (const IoError&) {
            error = std::current_exception();
        }
    }
    std::rethrow_exception(error);
}

// Sends a request and returns the response, up to the empty line that ends it. Bytes that came after that line stay in
// `received`.
static Task<std::string> ExchangeHeads(Ref<IByteStream> stream, std::string request, Ref<std::string> received,
                                       Ref<const CorbelLogger> log, CancellationToken token) {
    constexpr std::size_t limit = 64 << 10;
    constexpr std::string_view end = "\r\n\r\n";
    log->InfoFormat("Handshake request -> {0}", WebSocketHandshake::ForLogs(request));
    co_await stream->Write(std::move(request), token);
    std::size_t size;
    // Searches the whole buffer again after each read, as the empty line may be split between two
    // reads.
    while ((size = received->find(end)) == received->npos) {
        auto bytes = co_await stream->ReadSome(token);
        // The stream has ended early. What came so far counts as the response, and the caller's
        // checks decide about it.
        if (bytes.empty()) {
            size = received->size();
            break;
        }
        // Counts everything in the buffer, including bytes behind the head.
        if (received->size() + bytes.size() > limit) {
            throw WebSocketException("The answer to the handshake is too long.");
        }
        *received += bytes;
    }
    auto response = received->substr(0, size);
    // After an early end this asks for more than there is, and erase stops at the end of the text.
    received->erase(0, size + end.size());
    log->InfoFormat("Handshake response -> {0}", WebSocketHandshake::ForLogs(response));
    co_return response;
}

Task<OpenedWebSocket> OpenWebSocket(Uri uri, std::optional<Uri> proxy, ClientWebSocketOptions options,
                                    Ref<const CorbelLogger> log, CancellationToken token) {
    auto received = std::make_shared<std::string>();
    // With a proxy, only the TCP connection goes to its address. The tunnel, TLS and the upgrade
    // request still use uri.
    const auto& target = proxy.value_or(uri);
    auto stream = co_await ConnectToHost(target.Host, target.Port, token);
    if (proxy) {
        auto response = co_await ExchangeHeads(stream, WebSocketHandshake::TunnelRequest(uri), received, log, token);
        WebSocketHandshake::CheckTunnelResponse(response);
        // Bytes that arrive before the encryption would later be taken for encrypted ones.
        if (!received->empty()) {
            throw WebSocketException("The proxy speaks in the server's place.");
        }
    }
    if (uri.Scheme == "wss") {
        // Runs inside the tunnel, if there is one, and is given the target's host name instead of
        // the proxy's.
        stream = co_await TlsStream::Secure(std::move(stream), uri.Host, token);
    }
    auto key = WebSocketHandshake::CreateKey();
    auto request = WebSocketHandshake::Request(uri, options, key);
    auto response = co_await ExchangeHeads(stream, std::move(request), received, log, token);
    auto agreement = WebSocketHandshake::ReadResponse(response, options, key);
    co_return OpenedWebSocket{std::move(stream), std::move(*received), std::move(agreement)};
}

}  // namespace Corbel::V6
