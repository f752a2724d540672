#pragma once

#include "Libraries/Corbel.V6/Clients/ClientBase.h"
#include "Libraries/Skein.V6/MigrationStream.h"

namespace Skein::V6 {

// One session of a game. It begins with Start() and ends for good when it is stopped; the next session needs a new
// client. It survives pauses, lost connections and moves of the game to another server. The listener is told if it ends
// otherwise.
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

    // Ends with the settings of the connection. Any failure is a SkeinStartException.
    Task<ConnectionSettings> Start(CancellationToken token);
    // Sends messages in the order of the calls. They wait for the start, for the end of a pause and for the end of a
    // move. Stopping the client waits for them, but not for ever. The task also ends when the session does, of which
    // only the listener is told.
    Task<> SendAsync(std::string payloadType, std::string payload, CancellationToken token = {});

    // True from the start to the stop, even while a lost connection is being replaced. Any thread may ask.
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
    bool _isConnected = false;  // true while it is connected and not paused
};

}  // namespace Skein::V6
