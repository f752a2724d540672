#pragma once

#include "Libraries/Skein.V6/SkeinConnector.h"

namespace Skein::V6 {

// Lets a game move to another server in the midst of a session. The old server says so with control messages, which end
// here: from the start of a move on, writes wait; what it no longer takes it gives back; at the end the session goes on
// at the new server, which gets what was given back, and then the writes that have waited.
//
// A move may be interrupted by a pause or a lost connection. Writes go on at the old server then, until it moves the
// game again or finishes what it has begun.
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
    // Also after a failure and a pause. What fails is a SkeinMigrationException, and ends the session.
    Task<> Restart(CancellationToken token) override;
    Task<SkeinMessage> ReadAsync(CancellationToken token) override;
    Task<> WriteAsync(SkeinMessage message, CancellationToken token) override;
    Task<> DisposeAsync() override;

private:
    struct Migration {
        std::string Id;
        std::string Address;
        bool IsAccepted = false;  // the server knows that we are ready
        bool IsFinished = false;  // the new server waits for us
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
    Ref<Migration> _migration;           // from its start until the session goes on at the new server
    std::deque<SkeinMessage> _returned;  // for the next connection
    Ref<CompletionSource<>> _held;       // for which writes wait
    bool _isExpired = false;             // the connection is one to the old server
};

}  // namespace Skein::V6
