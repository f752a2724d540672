/*
 * Runs a stream of strings over one WebSocket. The factory gives each stream a handler with a
 * socket of its own. Connecting comes first, as it settles with the server whether messages may be
 * compressed, and writes depend on that result. Connects, writes and closes run under the timeout
 * executor, while a read waits as long as its token lets it. Socket errors are turned into
 * transport exceptions, so that callers needn't know the socket's own types.
 */
#include "Libraries/Corbel.V6/Transport/WebSocketTransport.h"

#include "Base/Compression.h"
#include "Base/Inflater.h"
#include "Libraries/Corbel.V6/Connection/ConnectionExceptions.h"
#include "Libraries/Corbel.V6/Streams/StreamBuilder.h"
#include "Libraries/Corbel.V6/WebSockets/IClientWebSocket.h"
#include "Libraries/Corbel.V6/WebSockets/WebSocketExceptions.h"

namespace Corbel::V6 {

namespace {

// Offered to the server, and then looked up in what it has agreed to.
constexpr std::string_view Packed = "permessage-deflate";
// Lets the client compress each message on its own. Otherwise it would have to keep the compressor's state between
// messages.
constexpr std::string_view PackedOneByOne = "client_no_context_takeover";
// The limit handed to the inflater for a single message, as a small compressed one can unpack to a
// huge text. 64 << 20 is 67,108,864 bytes.
constexpr std::size_t MaxUnpackedSize = 64 << 20;

class WebSocketSourceHandler : public Object, public IStreamSourceHandler<std::string> {
public:
    WebSocketSourceHandler(const Ref<ICorbelLoggerFactory>& loggerFactory, const CorbelClientSettings& settings,
                           TransportStreamRequest request, Ref<IClientWebSocket> socket,
                           Ref<TimeoutExecutor> timeoutExecutor)
        : _log(loggerFactory->CreateTracked<WebSocketSourceHandler>()),
          _settings(settings),
          _request(std::move(request)),
          _socket(std::move(socket)),
          _timeoutExecutor(std::move(timeoutExecutor)) {}

    // The limit covers the whole handshake. When it is over, Connect() sees a cancellation,
    // disposes the socket and passes the cancellation on, and the executor makes a TimeoutError of
    // it.
    Task<> Start(CancellationToken token) override {
        return _timeoutExecutor->Execute(
            "WebSocketStreamSourceHandler.Start", [this](CancellationToken limited) { return Connect(limited); },
            _settings.RequestTimeout, std::move(token));
    }

    // Only a closed socket is translated here. Cancellations and errors of the inflater reach the
    // caller unchanged.
    Task<std::string> ReadAsync(CancellationToken token) override {
        try {
            auto message = co_await _socket->ReceiveAsync(std::move(token));
            if (!message.IsCompressed) {
                co_return std::move(message.Content);
            }
            // With permessage-deflate, the sender cuts the same closing bytes off every message.
            // The inflater needs them back to bring out the whole text.
            message.Content += Compression::MessageEnd;
            co_return _inflater.Inflate(message.Content, MaxUnpackedSize);
        } catch (const WebSocketClosedException& closed) {
            _log->InfoFormat("ConnectionId {0}: {1}", _request.ConnectionId, closed.Message());
            throw TransportException(TransportType::WebSocket, closed.Message());
        }
    }

    Task<> WriteAsync(std::string item, CancellationToken token) override {
        SocketMessage message{.IsText = _settings.PreferredTransferMode == TransferMode::Text};
        // `_isPacking` is only true if there is a policy, so testing it first keeps an unset
        // policy from being called.
        message.IsCompressed = _isPacking && _settings.CompressionPolicy(item);
        message.Content = message.IsCompressed ? Compression::DeflateMessage(item) : std::move(item);
        auto outcome = co_await Settled(_timeoutExecutor->Execute(
            "WebSocketStreamSourceHandler.WriteAsync",
            [this, &message](CancellationToken limited) { return _socket->SendAsync(std::move(message), limited); },
            _settings.RequestTimeout, token));
        // A timeout leaves as the TimeoutError it is, and so does an outcome that isn't a failure.
        // Every other failure is wrapped below.
        if (!outcome.IsFailed() || As<TimeoutError>(outcome.Error())) {
            outcome.Rethrow();
            co_return;
        }
        _log->Warn("ConnectionId " + _request.ConnectionId + ": Send failed", outcome.Error());
        throw TransportException(TransportType::WebSocket, "Send failed", outcome.Error());
    }

    // Tells the server that the connection ends, even if the stop isn't graceful.
    Task<> Stop(bool) override {
        // Has its own limit of five seconds and an empty token, so no caller can cut the goodbye
        // short. A failure is only logged, because the connection is over in either case.
        auto outcome = co_await Settled(_timeoutExecutor->Execute(
            "WebSocketStreamSourceHandler.Stop",
            [this](CancellationToken limited) { return _socket->CloseOutputAsync(limited); }, Seconds(5), {}));
        if (!outcome.IsCompleted()) {
            _log->Info("ConnectionId " + _request.ConnectionId + ": The WebSocket is closed already", outcome.Error());
        }
    }

    // Connect() has already disposed the socket if it failed, so the socket must bear a second
    // call.
    Task<> DisposeAsync() override {
        _socket->Dispose();
        return ReadyTask();
    }

private:
    Task<> Connect(CancellationToken token) {
        ClientWebSocketOptions options{.SubProtocols = {"v12.stomp"}, .OnDataReceived = _request.OnDataReceived};
        if (_settings.CompressionPolicy) {
            // Without a policy nothing is offered, so the server has no extension to agree to, and
            // incoming messages stay uncompressed as well.
            options.Extensions = {std::string(Packed), std::string(PackedOneByOne)};
        }
        if (!_settings.TenantId.empty()) {
            options.Headers.Add("X-TenantId", _settings.TenantId);
        }
        // The log gets a copy without the query, which may hold secrets. The socket still connects
        // to the full address.
        auto address = _request.Uri;
        address.Query.clear();
        _log->InfoFormat("ConnectionId {0}: Connecting to {1}", _request.ConnectionId, address);
        auto outcome = co_await Settled(_socket->ConnectAsync(_request.Uri, std::move(options), std::move(token)));
        if (!outcome.IsCompleted()) {
            _log->Warn("ConnectionId " + _request.ConnectionId + ": Connecting failed", outcome.Error());
            _socket->Dispose();
            ThrowFailure(outcome.Error());
        }
        // Reading needs no flag from here, since each message says itself if it is compressed.
        // Sending is stricter: if the server agrees to "permessage-deflate" alone, incoming
        // messages may be compressed, but outgoing ones aren't.
        auto agreement = outcome.Value();
        auto isCompressed = agreement.Has(Packed);
        _isPacking = isCompressed && _settings.CompressionPolicy && agreement.Has(PackedOneByOne);
        _log->InfoFormat("ConnectionId {0}: Connected. Compression [incoming: {1}, outgoing: {2}]",
                         _request.ConnectionId, isCompressed, _isPacking);
    }

    // Cancellations must pass unwrapped, or the executor couldn't tell a timeout from a failed
    // connection. An invalid request gets a type of its own, which counts as not retryable.
    [[noreturn]] static void ThrowFailure(const std::exception_ptr& error) {
        if (IsCancellation(error)) {
            std::rethrow_exception(error);
        }
        if (As<WebSocketInvalidRequestException>(error)) {
            throw TransportInvalidRequestException(TransportType::WebSocket, "Web socket connection not available",
                                                   error);
        }
        throw TransportConnectException(TransportType::WebSocket, "Connect to web socket failed", error);
    }

    const Ref<const CorbelLogger> _log;
    const CorbelClientSettings _settings;
    const TransportStreamRequest _request;
    const Ref<IClientWebSocket> _socket;
    const Ref<TimeoutExecutor> _timeoutExecutor;
    // Lives as long as the connection, because the offer only frees the client from keeping state:
    // a message from the server may refer back to earlier ones.
    Inflater _inflater;
    // Stays false until Connect() has the server's agreement.
    bool _isPacking = false;
};

}  // namespace

// The socket is created right away, but it doesn't connect before the handler is started.
Ref<IStream<std::string>> WebSocketTransportStreamFactory::CreateTransportStream(TransportStreamRequest request) {
    return StreamBuilder(_loggerFactory)
        .WithSource<std::string>(Make<WebSocketSourceHandler>(
            _loggerFactory, _settings, std::move(request), _webSocketFactory->Create(_loggerFactory), _timeoutExecutor))
        .Build();
}

}  // namespace Corbel::V6
