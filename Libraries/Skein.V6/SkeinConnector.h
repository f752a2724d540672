#pragma once

#include "Libraries/Corbel.V6/Clients/ClientConnector.h"
#include "Libraries/Corbel.V6/Streams/Sources/IStreamSourceHandler.h"
#include "Libraries/Skein.V6/SkeinMatcher.h"
#include "Libraries/Skein.V6/SkeinObserver.h"

namespace Skein::V6 {

// Connects to the game's server. It asks for a game once. After that the session stays in this game, whichever server
// runs it.
class SkeinConnector : public ClientConnector, public IRestartableStreamSourceHandler<SkeinMessage> {
public:
    using Attempt = std::function<Task<>(CancellationToken token)>;
    using IsWorthRetrying = bool (*)(const std::exception_ptr& failure);

    // Only `ending` ends the pauses between two attempts.
    SkeinConnector(ClientConnectorServices services, Ref<SkeinMatcher> matcher, Ref<SkeinObserver> observer,
                   const SkeinClientSettings& settings, CancellationToken ending);

    // Tries until it succeeds.
    Task<Ref<IStream<SkeinMessage>>> Connect(CancellationToken token) override;
    Task<Ref<IStream<SkeinMessage>>> Reconnect(CancellationToken token) override;
    // An ended connection is never used again.
    Task<bool> Reuse(CancellationToken) override { return ReadyTask(false); }

    // Repeats the attempt as often as the settings say, as long as `isWorthRetrying` allows it.
    Task<> Repeat(SkeinReconnects reconnects, IsWorthRetrying isWorthRetrying, Attempt attempt,
                  CancellationToken token);

    // The settings of the latest connection; empty before the first one.
    const std::optional<ConnectionSettings>& Settings() const { return _settings; }
    // Sends the next connections to this address.
    void MoveTo(const std::string& address);
    // Prevents any further connection.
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
    bool _isGameLost = false;  // whether the next connection has to ask for a new game
    bool _isStopped = false;
};

}  // namespace Skein::V6
