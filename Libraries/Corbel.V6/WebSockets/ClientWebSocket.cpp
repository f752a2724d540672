/*
 * Runs one client connection: it opens it once, sends messages as masked frames and puts the
 * server's frames together into messages. Received bytes are collected in _frames, whose frames go
 * through Take until one completes a message. Sent messages, the Close frame and the answers to
 * pings all take turns on _sending. The other state has no lock, so calls belong on one thread.
 */
#include "Libraries/Corbel.V6/WebSockets/ClientWebSocket.h"

#include "Libraries/Corbel.V6/WebSockets/WebSocketConnector.h"
#include "Libraries/Corbel.V6/WebSockets/WebSocketExceptions.h"

namespace Corbel::V6 {

Task<WebSocketAgreement> ClientWebSocket::ConnectAsync(Uri uri, ClientWebSocketOptions options,
                                                       CancellationToken token) {
    if (uri.Scheme != "ws" && uri.Scheme != "wss") {
        throw ArgumentError("uri", "Only Uris starting with 'ws://' or 'wss://' are supported.");
    }
    if (_disposing.IsCancelled()) {
        throw DisposedError("The WebSocket has been disposed.");
    }
    // Set before the first co_await, so a second call fails even while the first is still
    // connecting, and also after it has failed.
    if (std::exchange(_hasStarted, true)) {
        throw InvalidOperationError("The WebSocket has already been started.");
    }
    // Follows both the caller's token and Dispose, so either of them ends an attempt that is still
    // running.
    CancellationSource connecting(token, _disposing.Token());
    // The callback is copied, and the proxy looked up, before options and uri are moved away.
    _onDataReceived = options.OnDataReceived;
    auto proxy = _proxyProvider->GetProxy(uri);
    // Settled keeps an error in the outcome, so that the check for disposal comes first and wins
    // over whatever error the disposal caused.
    auto outcome =
        co_await Settled(OpenWebSocket(std::move(uri), std::move(proxy), std::move(options), _log, connecting.Token()));
    // Checked even if connecting has succeeded: this may have been disposed before it got the connection.
    if (_disposing.IsCancelled()) {
        throw DisposedError("The WebSocket has been disposed.");
    }
    if (!outcome.IsCompleted()) {
        // Cancellation and WebSocketExceptions pass unchanged. Other errors, such as an IoError
        // from TCP, become the cause of a WebSocketException.
        if (outcome.IsCancelled() || As<WebSocketException>(outcome.Error())) {
            outcome.Rethrow();
        }
        throw WebSocketException("Unable to connect to the remote server", outcome.Error());
    }
    auto opened = outcome.Value();
    _stream = std::move(opened.Stream);
    // The server may send frames right behind its handshake. Without these bytes, the next read
    // would start in the middle of the stream.
    _frames.Add(opened.Received);
    _isCompressionAgreed = opened.Agreement.Has("permessage-deflate");
    co_return std::move(opened.Agreement);
}

void ClientWebSocket::Dispose() {
    // Cancelled before closing, so that a ConnectAsync still waiting finds the flag set when it
    // resumes. It has not set _stream yet at that point.
    _disposing.Cancel();
    if (_stream) {
        _stream->Close();
    }
}

void ClientWebSocket::ThrowUnlessConnected() const {
    if (_disposing.IsCancelled()) {
        throw DisposedError("The WebSocket has been disposed.");
    }
    if (!_stream) {
        throw InvalidOperationError("The WebSocket is not connected.");
    }
}

Task<> ClientWebSocket::SendAsync(SocketMessage message, CancellationToken token) {
    // IsFinal keeps its default, so a message goes out as a single frame, whatever its size.
    return Send({.Opcode = message.IsText ? WebSocketOpcode::Text : WebSocketOpcode::Binary,
                 .Payload = std::move(message.Content),
                 .IsCompressed = message.IsCompressed},
                std::move(token));
}

Task<> ClientWebSocket::CloseOutputAsync(CancellationToken token) {
    if (std::exchange(_isClosing, true)) {
        return ReadyTask();
    }
    // Status 1000, a normal closure.
    return Send({.Opcode = WebSocketOpcode::Close, .Payload = "\x03\xE8"}, std::move(token));
}

Task<> ClientWebSocket::Send(WebSocketFrame frame, CancellationToken token) {
    ThrowUnlessConnected();
    // Held until the write is done. Otherwise the bytes of two frames could mix on the stream.
    auto turn = co_await _sending.Enter(token);
    co_await _stream->Write(WriteClientFrame(frame), std::move(token));
}

Task<SocketMessage> ClientWebSocket::ReceiveAsync(CancellationToken token) {
    ThrowUnlessConnected();
    while (true) {
        // One read can bring several frames. Those behind a completed message stay in _frames for
        // the next call, so they are used up before reading again.
        while (auto frame = _frames.Next()) {
            if (auto message = Take(std::move(*frame))) {
                co_return std::move(*message);
            }
        }
        auto bytes = co_await _stream->ReadSome(token);
        if (bytes.empty()) {
            throw WebSocketException("The server ended the connection without a word.");
        }
        if (_onDataReceived) {
            _onDataReceived();
        }
        _frames.Add(bytes);
    }
}

std::optional<SocketMessage> ClientWebSocket::Take(WebSocketFrame frame) {
    switch (frame.Opcode) {
        // Control frames may come between the parts of a message, so these cases leave _message
        // alone.
        case WebSocketOpcode::Ping:
            AnswerPing(std::move(frame.Payload));
            return std::nullopt;
        case WebSocketOpcode::Pong:
            return std::nullopt;
        case WebSocketOpcode::Close: {
            const auto& text = frame.Payload;
            // The status is the first two bytes, high byte first: 03 E8 gives 3 << 8 | 232 = 1000.
            // The casts keep E8 from becoming a negative number where char is signed.
            auto status = text.size() < 2
                              ? static_cast<int>(WebSocketCloseStatus::Empty)
                              : static_cast<std::uint8_t>(text[0]) << 8 | static_cast<std::uint8_t>(text[1]);
            throw WebSocketClosedException(static_cast<WebSocketCloseStatus>(status));
        }
        default:
            break;
    }
    auto isFirst = frame.Opcode != WebSocketOpcode::Continuation;
    // A first frame needs _message to be empty, and a continuation needs it to be filled, so equal
    // flags mean a frame out of order. The compressed bit is accepted only on a first frame, and
    // only if the extension was agreed.
    if (isFirst == _message.has_value() || (frame.IsCompressed && !(isFirst && _isCompressionAgreed))) {
        throw WebSocketException("The server sent a frame that belongs to no message.");
    }
    // The frame reader has already held this payload to MaxMessageSize. Only the sum with later
    // parts needs the check below.
    if (isFirst) {
        _message = {std::move(frame.Payload), frame.IsCompressed, frame.Opcode == WebSocketOpcode::Text};
    } else if (_message->Content.size() + frame.Payload.size() > MaxMessageSize) {
        throw WebSocketException("The server sent a message that is too long.");
    } else {
        _message->Content += frame.Payload;
    }
    // Emptying _message lets the next message begin.
    return frame.IsFinal ? std::exchange(_message, std::nullopt) : std::nullopt;
}

// If pings come faster than answers can be sent, only the latest is answered. Reading doesn't wait for the answers.
void ClientWebSocket::AnswerPing(std::string payload) {
    // If a ping was already waiting, its SendPongs hasn't had its turn yet and will find the new
    // payload. With pings "a" and "b" before that turn, only "b" is answered.
    if (!std::exchange(_ping, std::move(payload))) {
        Forget(SendPongs());
    }
}

Task<> ClientWebSocket::SendPongs() {
    auto turn = co_await _sending.Enter();
    // Taken only now that the turn has come, to get the latest payload. As _ping is emptied before
    // the write, a ping that arrives during it starts another SendPongs.
    auto pong = WriteClientFrame({.Opcode = WebSocketOpcode::Pong, .Payload = *std::exchange(_ping, std::nullopt)});
    // If the connection is broken, reading reports that.
    (void)co_await Settled(_stream->Write(std::move(pong)));
}

}  // namespace Corbel::V6
