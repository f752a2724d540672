#pragma once

#include "Libraries/Corbel.V6/Clients/ClientConnector.h"
#include "Libraries/Corbel.V6/Streams/Sources/IStreamSourceHandler.h"
#include "Libraries/Skein.V6/SkeinMatcher.h"
#include "Libraries/Skein.V6/SkeinObserver.h"

namespace Skein::V6 {

// Connects to the game's server. The game is found once; from then on the session goes on with it, wherever it is.
class SkeinConnector : public ClientConnector, public IRestartableStreamSourceHandler<SkeinMessage> {
public:
    using Attempt = std::function<Task<>(CancellationToken token)>;
    using IsWorthRetrying = bool (*)(const std::exception_ptr& failure);

    // Only the last token cuts the waits between reconnects short.
    SkeinConnector(ClientConnectorServices services, Ref<SkeinMatcher> matcher, Ref<SkeinObserver> observer,
                   const SkeinClientSettings& settings, CancellationToken ending);

    // Until it succeeds.
    Task<Ref<IStream<SkeinMessage>>> Connect(CancellationToken token) override;
    Task<Ref<IStream<SkeinMessage>>> Reconnect(CancellationToken token) override;
    // A connection that has ended is of no use.
    Task<bool> Reuse(CancellationToken) override { return ReadyTask(false); }

    // As the settings say, and as long as a failure is worth it.
    Task<> Repeat(SkeinReconnects reconnects, IsWorthRetrying isWorthRetrying, Attempt attempt,
                  CancellationToken token);

    // Of the last connection; empty before the first one.
    const std::optional<ConnectionSettings>& Settings() const { return _settings; }
    // The next connections go there.
    void MoveTo(const std::string& address);
    // There are no connections any more.
    void Stop() { _isStopped = true; }
    bool IsStopped() const { return _isStopped; }

private:
    Task<ConnectionSettings> FindServer(CancellationToken token) override;
    Task<> TryToReconnect(Ref<ICorbelClient>* connection, CancellationToken token);
    Ref<IStream<SkeinMessage>> Take(Ref<ICorbelClient> connection);

    const Ref<const CorbelLogger> _log;
    const Ref<SkeinMatcher> _matcher;
    const Ref<SkeinObserver> _observer;
    const SkeinReconnects _reconnects;
    const CancellationToken _ending;
    std::optional<ConnectionSettings> _settings;
    bool _isGameLost = false;  // the next connection needs another one
    bool _isStopped = false;
};

}  // namespace Skein::V6
