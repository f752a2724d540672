#pragma once

#include "Libraries/Skein.V6/SkeinConnector.h"

namespace Skein::V6 {

// Lets a game move to another server while the session goes on. The old server announces the move with control
// messages, which this stream handles itself. From then on, writes wait. The old server returns messages that it no
// longer handles. When the session continues at the new server, that gets the returned messages first, and then the
// waiting writes.
//
// A pause or a lost connection may interrupt a move. Then writes go to the old server, until it moves the game again or
// finishes the move.
class MigrationStream : public Object, public IRestartableStream<SkeinMessage> {
public:
    struct Services {
        Ref<ICorbelLoggerFactory> LoggerFactory;
        Ref<IDelays> Delays;
        Ref<SkeinObserver> Observer;
        Ref<SkeinConnector> Connector;
    };
    MigrationStream(Services services, const SkeinClientSettings& settings, Ref<IRestartableStream<SkeinMessage>> inner)
        : _services(std::move(services)),
          _log(_services.LoggerFactory->Create<MigrationStream>()),
          _reconnects(settings.MigrationReconnects),
          _delay(settings.MigrationReconnectDelay),
          _inner(std::move(inner)) {}

    Task<> Start(CancellationToken token) override { return _inner->Start(std::move(token)); }
    Task<> Stop(bool graceful) override;
    // Connects again, also after a failure or a pause. Any failure becomes a SkeinMigrationException and ends the
    // session.
    Task<> Restart(CancellationToken token) override;
    Task<SkeinMessage> ReadAsync(CancellationToken token) override;
    Task<> WriteAsync(SkeinMessage message, CancellationToken token) override;
    Task<> DisposeAsync() override;

private:
    struct Migration {
        std::string Id;
        std::string Address;
        bool IsAccepted = false;  // whether the server has been told that this client is ready
        bool IsFinished = false;  // whether the new server is waiting for this client
    };

    Task<> OnStarted(SkeinMessage message);
    Task<> OnReturned(SkeinMessage message);
    void OnFinished();
    Task<> Accept(CancellationToken token);
    Task<> Resume(CancellationToken token);
    void ReleaseWriters();

    const Services _services;
    const Ref<const CorbelLogger> _log;
    const SkeinReconnects _reconnects;
    const TimeSpan _delay;
    const Ref<IRestartableStream<SkeinMessage>> _inner;
    Ref<Migration> _migration;           // the current move, until the session continues at the new server
    std::deque<SkeinMessage> _returned;  // messages for the next connection
    Ref<CompletionSource<>> _held;       // completed when waiting writes may go on
    bool _isExpired = false;             // whether the connection still leads to the old server
};

}  // namespace Skein::V6
