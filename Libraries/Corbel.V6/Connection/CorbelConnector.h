#pragma once

#include "Libraries/Corbel.V6/Auth/ICorbelAuthService.h"
#include "Libraries/Corbel.V6/CorbelMessage.h"
#include "Libraries/Corbel.V6/Stomp/StompSession.h"
#include "Libraries/Corbel.V6/Streams/Sources/IStreamSourceHandler.h"

namespace Corbel::V6 {

// The services that a client's connections are made with.
struct ConnectorServices {
    StompServices Stomp;
    Ref<ICorbelAuthService> AuthService;
    Ref<ICorbelObserver> Observer;
    Ref<ITransportStreamFactory> WebSockets;
    Ref<ITransportStreamFactory> LongPolling;
};

// Connects a client: gets or prolongs its session, tries the preferred transport several times, then the other one. The
// settings' strategies decide how often all of that is tried.
class CorbelConnector : public Object, public IRestartableStreamSourceHandler<CorbelMessage> {
public:
    CorbelConnector(ConnectorServices services, CorbelClientSettings settings, ConnectionSettings connectionSettings)
        : _log(services.Stomp.LoggerFactory->CreateTracked<CorbelConnector>()),
          _services(std::move(services)),
          _settings(std::move(settings)),
          _connectionSettings(std::move(connectionSettings)) {}

    // Empty before the first authorization.
    const std::string& SessionId() const { return _sessionId; }

    Task<Ref<IStream<CorbelMessage>>> Connect(CancellationToken token) override;
    Task<Ref<IStream<CorbelMessage>>> Reconnect(CancellationToken token) override;
    Task<bool> Reuse(CancellationToken) override { return ReadyTask(false); }

private:
    struct Connection {
        Ref<IStream<CorbelMessage>> Stream;
        Ref<StompSession> Session;
    };
    // The outcome of one run of attempts. An attempt that connects after the run is over discards its connection.
    struct Run {
        Connection Result;
        bool IsOver = false;
    };

    Task<Ref<IStream<CorbelMessage>>> RunAttempts(Ref<ICorbelConnectRetryStrategy> strategy, TimeSpan delay,
                                                  CancellationToken token);
    Task<> Attempt(Ref<Run> run, TimeSpan delay, CancellationToken token);
    Task<Connection> ConnectSession(TimeSpan delay, CancellationToken token);
    Task<Connection> ConnectWithFallback(CancellationToken token);
    Task<Connection> ConnectTransport(TransportType type, int attempts, CancellationToken token);
    Task<> ProlongSession(CancellationToken token);
    Connection Build(TransportType type) const;
    const OfferedTransport& OfferOf(TransportType type) const;
    Task<> Discard(Connection connection);

    const Ref<const CorbelLogger> _log;
    const ConnectorServices _services;
    const CorbelClientSettings _settings;
    const ConnectionSettings _connectionSettings;
    std::string _sessionId;
    std::vector<OfferedTransport> _offers;
};

// The address of the session at this transport.
Uri TransportUri(const ConnectionSettings& settings, TransportType type, const std::string& sessionId);

}  // namespace Corbel::V6
