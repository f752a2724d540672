#pragma once

#include "Libraries/Corbel.V6/Clients/ClientBase.h"
#include "Libraries/Skein.V6/MigrationStream.h"

namespace Skein::V6 {

// One session of a game, from its start to its stop; the next session takes a new client. It goes on through pauses,
// lost connections and moves of the game to another server, until the listener hears that it has ended.
class SkeinClient : public ClientBase {
public:
    struct Services {
        Ref<SkeinObserver> Observer;
        Ref<SkeinTermination> Termination;
        Ref<SkeinMatcher> Matcher;
        Ref<ICorbelClientFactory> Connections;
        Ref<SubscriptionRegistry<SkeinMessage>> Subscriptions;
    };
    SkeinClient(ClientParts parts, const SkeinClientSettings& settings, Services services);

    void Created() override;

    // Ends with the settings of the connection. What fails is a SkeinStartException.
    Task<ConnectionSettings> Start(CancellationToken token);
    // Messages go out in the order of the calls. They wait for the start, for the end of a pause, and for a game that
    // moves; a stop waits for them, though not for ever. Ends also when the session does, which the listener hears.
    Task<> SendAsync(std::string payloadType, std::string payload, CancellationToken token = {});

    // From the start to the stop, also while it looks for a lost connection. Any thread may ask.
    bool IsConnected() const;

private:
    Task<> Connect(CancellationToken token) override;
    Task<> Disconnect(bool graceful) override;
    Task<> End() override { return _messages->DisposeAsync(); }
    void OnStop() override;
    void OnDispose() override;

    Task<ConnectionSettings> StartGame(CancellationToken token);
    Task<> Send(SkeinMessage message, CancellationToken token);
    Task<> Write(SkeinMessage message, CancellationToken token);

    const Ref<const CorbelLogger> _log;
    const Ref<SkeinTermination> _termination;
    CancellationSource _sending;  // cancelled when nothing can be sent any more
    const Ref<SkeinConnector> _connector;
    const Ref<SubscribableStream<SkeinMessage>> _messages;
    AsyncLock _writing;
    bool _hasConnected = false;
    bool _isConnected = false;  // and not paused
};

}  // namespace Skein::V6
