/*
 * Builds a client as layers: a connector that makes connections, a stream that takes them from it,
 * and a resilient decorator that restarts this stream when it breaks. CorbelClient is a thin front
 * that forwards its calls to the outermost stream and asks the connector only for the session's
 * id. Create wires this up anew for each client, while the message history and the long polling
 * context come from the factory's services and are shared.
 */
#include "Libraries/Corbel.V6/CorbelClientFactory.h"

#include "Libraries/Corbel.V6/Connection/CorbelConnector.h"
#include "Libraries/Corbel.V6/Streams/Decorators/ResilientStream.h"
#include "Libraries/Corbel.V6/Streams/StreamBuilder.h"
#include "Libraries/Corbel.V6/Transport/WebSocketTransport.h"

namespace Corbel::V6 {

namespace {

// Holds the connector that also feeds the stream, so SessionId shows the session that the stream's
// connections use.
class CorbelClient : public Object, public ICorbelClient {
public:
    CorbelClient(Ref<CorbelConnector> connector, Ref<IStream<CorbelMessage>> stream)
        : _connector(std::move(connector)), _stream(std::move(stream)) {}

    std::string SessionId() const override { return _connector->SessionId(); }
    Task<> Start(CancellationToken token) override { return _stream->Start(std::move(token)); }
    Task<> Stop(bool graceful) override { return _stream->Stop(graceful); }
    Task<CorbelMessage> ReadAsync(CancellationToken token) override { return _stream->ReadAsync(std::move(token)); }
    Task<> WriteAsync(CorbelMessage message, CancellationToken token) override {
        return _stream->WriteAsync(std::move(message), std::move(token));
    }
    Task<> DisposeAsync() override { return _stream->DisposeAsync(); }

private:
    const Ref<CorbelConnector> _connector;
    const Ref<IStream<CorbelMessage>> _stream;
};

class InterruptionObserver : public IReconnectOnExceptionObserver {
public:
    explicit InterruptionObserver(Ref<ICorbelObserver> observer) : _observer(std::move(observer)) {}
    void ConnectionInterrupted(const std::exception_ptr& exception) override {
        _observer->OnConnectionInterrupted(exception);
    }
    void ConnectionRecovered() override { _observer->OnConnectionRecovered(); }

private:
    const Ref<ICorbelObserver> _observer;
};

}  // namespace

Ref<ICorbelClient> CorbelClientFactory::Create(ConnectionSettings settings) {
    // The fallback's count matters only if there is a fallback: 0 passes while IsFallbackEnabled
    // is false. The check comes first, so a bad setting throws before anything is made.
    if (_settings.TransportConnectRetryCount < 1 ||
        (_settings.IsFallbackEnabled && _settings.FallbackTransportConnectRetryCount < 1)) {
        throw ArgumentError("retryCount", "retryCount must be 1 or greater");
    }
    const auto& loggers = _services.LoggerFactory;
    // One executor serves the sessions and both transports.
    auto timeouts = Make<TimeoutExecutor>(loggers, _services.Delays);
    ConnectorServices connecting{
        .Stomp = {.LoggerFactory = loggers,
                  .Delays = _services.Delays,
                  .Clock = _services.Clock,
                  .TimeoutExecutor = timeouts,
                  .History = _services.History,
                  .AckObserver = _services.AckObserver,
                  .AlertEventHandler = _services.AlertEventHandler,
                  .Disposing = _services.Disposing},
        .AuthService = _services.AuthService,
        .Observer = _services.Observer,
        .WebSockets = Make<WebSocketTransportStreamFactory>(loggers, _settings, _services.WebSocketFactory, timeouts),
        .LongPolling = Make<LongPollingTransportStreamFactory>(loggers, _services.LongPollingContext,
                                                               _services.LongPollingHttpClient, timeouts)};
    // _settings are the factory's and are copied for each client; settings belong to this one and
    // are moved.
    auto connector = Make<CorbelConnector>(std::move(connecting), _settings, std::move(settings));
    // Errors that IsNotRetryableException names count as final here, as they do in the Judge of
    // the time-based retry strategy.
    ResilienceSettings resilience{
        .IsRecoverable = [](const std::exception_ptr& exception) { return !IsNotRetryableException(exception); },
        .Observer = std::make_shared<InterruptionObserver>(_services.Observer),
        .DelayBeforeRestart = _settings.ConnectRetryDelay};
    auto stream = StreamBuilder(loggers)
                      .WithSource<CorbelMessage>(connector)
                      .WithDecorator([&](Ref<IRestartableStream<CorbelMessage>> inner) -> Ref<IStream<CorbelMessage>> {
                          // Captures by reference and moves the resilience settings out, so this
                          // can run only once and only before Create returns.
                          return Make<ResilientStream<CorbelMessage>>(loggers, _services.Delays, std::move(inner),
                                                                      std::move(resilience));
                      })
                      .Build();
    return Make<CorbelClient>(std::move(connector), std::move(stream));
}

}  // namespace Corbel::V6
