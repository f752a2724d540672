#include "Libraries/Corbel.V6/Connection/CorbelConnector.h"

#include "Libraries/Corbel.V6/Connection/ConnectionExceptions.h"
#include "Libraries/Corbel.V6/Stomp/StompCodecs.h"
#include "Libraries/Corbel.V6/Stomp/StompHeartbeatCheck.h"
#include "Libraries/Corbel.V6/Streams/StreamBuilder.h"

namespace Corbel::V6 {

// The name that servers use for the transport.
static std::string NameOf(TransportType type) {
    return type == TransportType::WebSocket ? "websocket" : "long-polling";
}

Uri TransportUri(const ConnectionSettings& settings, TransportType type, const std::string& sessionId) {
    auto uri = settings.Uri;
    uri.Scheme = std::string(type == TransportType::WebSocket ? "ws" : "http") + (settings.IsSecure() ? "s" : "");
    uri.Query = {
        {"transport_sub_protocol", "v12.stomp"}, {"transport_type", NameOf(type)}, {"socket_session", sessionId}};
    return uri;
}

Task<Ref<IStream<CorbelMessage>>> CorbelConnector::Connect(CancellationToken token) {
    return RunAttempts(_settings.ConnectRetryStrategy, TimeSpan::zero(), std::move(token));
}

Task<Ref<IStream<CorbelMessage>>> CorbelConnector::Reconnect(CancellationToken token) {
    return RunAttempts(_settings.ReconnectRetryStrategy, _settings.ConnectRetryDelay, std::move(token));
}

Task<Ref<IStream<CorbelMessage>>> CorbelConnector::RunAttempts(Ref<ICorbelConnectRetryStrategy> strategy,
                                                               TimeSpan delay, CancellationToken token) {
    auto run = std::make_shared<Run>();
    auto attempt = [this, run, delay](CancellationToken attempting) {
        return Attempt(run, delay, std::move(attempting));
    };
    auto outcome = co_await Settled(strategy ? strategy->Run(attempt, token) : attempt(token));
    run->IsOver = true;
    auto connection = std::exchange(run->Result, {});
    if (!outcome.IsCompleted()) {
        co_await Discard(connection);
        outcome.Rethrow();
    }
    connection.Session->DeliverMessages();
    co_return connection.Stream;
}

Task<> CorbelConnector::Attempt(Ref<Run> run, TimeSpan delay, CancellationToken token) {
    auto outcome = co_await Settled(ConnectSession(delay, std::move(token)));
    if (!outcome.IsCompleted()) {
        _services.Observer->OnConnectCorbelFailed(outcome.Error());
        outcome.Rethrow();
    }
    if (run->IsOver) {
        co_await Discard(outcome.Value());
        throw OperationCanceled("Connecting has been given up");
    }
    run->Result = outcome.Value();
    _services.Observer->OnConnectCorbelCompleted();
}

Task<CorbelConnector::Connection> CorbelConnector::ConnectSession(TimeSpan delay, CancellationToken token) {
    if (delay > TimeSpan::zero()) {
        co_await _services.Stomp.Delays->Delay(delay, token);
    }
    if (_sessionId.empty()) {
        auto session = co_await _services.AuthService->Authorize(_connectionSettings, token);
        _sessionId = std::move(session.SessionId);
        _offers = std::move(session.Transports);
    } else {
        co_await ProlongSession(token);
    }
    co_return co_await ConnectWithFallback(std::move(token));
}

Task<> CorbelConnector::ProlongSession(CancellationToken token) {
    _log->Debug("Prolong session");
    (void)co_await _services.AuthService->ProlongSession(_connectionSettings, _sessionId, std::move(token));
}

Task<CorbelConnector::Connection> CorbelConnector::ConnectWithFallback(CancellationToken token) {
    auto& observer = *_services.Observer;
    auto preferred = _settings.PreferredTransport;
    observer.OnConnectPreferredTransport(preferred);
    auto first = co_await Settled(ConnectTransport(preferred, _settings.TransportConnectRetryCount, token));
    if (first.IsCompleted() || token.IsCancelled()) {
        co_return first.Value();
    }
    observer.OnConnectPreferredTransportFailed(preferred, first.Error());
    if (!_settings.IsFallbackEnabled || IsNotRetryableException(first.Error())) {
        first.Rethrow();
    }
    co_await ProlongSession(token);
    auto fallback = _settings.FallbackTransport();
    observer.OnConnectFallbackTransport(fallback);
    auto second = co_await Settled(ConnectTransport(fallback, _settings.FallbackTransportConnectRetryCount, token));
    if (second.IsCompleted()) {
        observer.OnFallbackTransportConnected(fallback, first.Error());
    } else if (!token.IsCancelled()) {
        observer.OnConnectFallbackTransportFailed(fallback, second.Error());
    }
    co_return second.Value();
}

Task<CorbelConnector::Connection> CorbelConnector::ConnectTransport(TransportType type, int attempts,
                                                                    CancellationToken token) {
    auto name = Enums::Name(type);
    std::vector<std::exception_ptr> errors;
    do {
        if (!errors.empty()) {
            co_await _services.Stomp.Delays->Delay(_settings.ConnectRetryDelay, token);
            co_await ProlongSession(token);
        }
        _log->Info("Connecting with " + name + " transport...");
        auto connection = Build(type);
        auto outcome = co_await Settled(connection.Stream->Start(token));
        if (outcome.IsCompleted()) {
            _log->Info("Connected with " + name + " transport");
            co_return connection;
        }
        _log->Warn("Connection with " + name + " transport failed", outcome.Error());
        co_await Discard(std::move(connection));
        if (token.IsCancelled()) {
            throw OperationCanceled("Connection with " + name + " transport has been cancelled");
        }
        errors.push_back(outcome.Error());
    } while (std::ssize(errors) < attempts && !IsNotRetryableException(errors.back()));
    if (errors.size() > 1) {
        throw CorbelRetryConnectionException("Reached maximum retry attempts count with " + name, std::move(errors));
    }
    throw CorbelConnectionException("Can't connect corbel client via " + name, errors.front());
}

CorbelConnector::Connection CorbelConnector::Build(TransportType type) const {
    static std::atomic<int> connections = 0;
    const auto& stomp = _services.Stomp;
    auto session = Make<StompSession>(stomp, _settings, _connectionSettings);
    auto& transport = type == TransportType::WebSocket ? _services.WebSockets : _services.LongPolling;
    auto bytes = transport->CreateTransportStream({.Uri = TransportUri(_connectionSettings, type, _sessionId),
                                                   .ConnectionId = std::to_string(++connections),
                                                   .Offer = OfferOf(type),
                                                   .OnDataReceived = [session] { session->OnDataReceived(); }});
    auto stream =
        StreamBuilder(stomp.LoggerFactory)
            .WithSource(std::move(bytes))
            .WithCodec<StompFrame>(Make<StompByteCodec>())
            .WithDecorator([&](Ref<IStream<StompFrame>> inner) -> Ref<IStream<StompFrame>> {
                return Make<StompHeartbeatCheck>(std::move(inner), stomp.Clock);
            })
            .WithFlowController(session)
            .WithCodec<CorbelMessage>(Make<StompMessageCodec>(stomp.AlertEventHandler, _connectionSettings.Destination))
            .Build();
    return {std::move(stream), std::move(session)};
}

const OfferedTransport& CorbelConnector::OfferOf(TransportType type) const {
    auto offer = std::ranges::find(_offers, NameOf(type), &OfferedTransport::type);
    if (offer == _offers.end()) {
        throw ArgumentError("type", "There is no config for '" + NameOf(type) + "' in transport settings array");
    }
    return *offer;
}

Task<> CorbelConnector::Discard(Connection connection) {
    if (connection.Stream) {
        (void)co_await Settled(connection.Stream->Stop(false));
        (void)co_await Settled(connection.Stream->DisposeAsync());
    }
}

}  // namespace Corbel::V6
