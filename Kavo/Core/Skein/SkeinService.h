#pragma once

#include "Kavo/Core/ApplicationState/IAsyncApplicationStateMonitor.h"
#include "Kavo/Core/Messaging/MainThreadHandler.h"
#include "Kavo/Core/Network/IServerConfig.h"
#include "Kavo/Core/Skein/SkeinClientObserver.h"
#include "Kavo/Core/Skein/SkeinConnectionResult.h"
#include "Libraries/Corbel.V6/Subscriptions/MessageSubscription.h"
#include "Libraries/Skein.V6/SkeinClientFactory.h"

namespace Kavo::Core {

// A game that is played over a connection of its own, one at a time. It goes on through pauses, lost connections and
// moves to another server. Main thread only.
class SkeinService final : public Object {
public:
    using Parameters = OrderedMap<std::string, JsonValue>;

    SkeinService(Ref<IServerConfig> server, Lazy<::Skein::V6::SkeinClientFactory> clients,
                 Ref<SkeinClientObserver> observer, Ref<IApplicationStateMonitor> application)
        : _server(std::move(server)),
          _clients(std::move(clients)),
          _observer(std::move(observer)),
          _application(std::move(application)) {}

    // Doesn't wait until the client has ended.
    void Dispose() override;

    // Also true while the client connects, or brings back a lost connection.
    bool IsConnected() const { return _client && _client->IsConnected(); }

    // Ends the session that there is and begins another one. A later call overtakes this one, which ends as cancelled.
    Task<SkeinConnectionResult> ConnectAsync(std::string gameType, Parameters parameters, CancellationToken token = {});
    // Ends the session and begins another one for the game of the last connect. `reconnecting` runs between the two.
    Task<SkeinConnectionResult> ReconnectAsync(std::function<Task<>()> reconnecting, CancellationToken token = {});
    Task<> DisconnectAsync();

    // Calls the handler with each message of that type, in all sessions from now on. Messages come in order, and all
    // that have arrived in the same frame.
    template <class TMessage>
    [[nodiscard]] Subscription Subscribe(std::string type, std::function<void(const TMessage& message)> handler) {
        using Context = Corbel::V6::MessageContext<TMessage>;
        const MainThreadHandler<Context> onMain([type, handler = std::move(handler)](Context context) {
            HandleReporting(type, [&] { handler(context.Payload); });
            return ReadyTask();
        });
        auto deliver = [call = onMain.ForClient()](Context context) {
            Forget(call(std::move(context)));
            return ReadyTask();
        };
        return onMain.EndingWith(_subscriptions->Add(
            Make<Corbel::V6::MessageSubscription<::Skein::V6::SkeinMessage, TMessage>>(type, std::move(deliver)),
            false));
    }
    // Ends when the game has the message, or the session is over. Throws if no session has begun.
    template <class TMessage>
    Task<> SendAsync(std::string type, const TMessage& message) {
        return SendAsync(std::move(type), Json::Write(message), nullptr);
    }

private:
    static void HandleReporting(const std::string& type, const std::function<void()>& handle);

    Task<> SendAsync(std::string type, std::string payload, std::nullptr_t);
    Task<SkeinConnectionResult> BeginSession(std::function<Task<>()> reconnecting, CancellationToken token);
    Task<Corbel::V6::ConnectionSettings> StartClient(std::function<Task<>()> reconnecting, CancellationToken token);
    Task<> EndSession();
    void Listen();

    const Ref<IServerConfig> _server;
    const Lazy<::Skein::V6::SkeinClientFactory> _clients;
    const Ref<SkeinClientObserver> _observer;
    const Ref<IApplicationStateMonitor> _application;
    const Ref<::Skein::V6::SkeinSubscriptions> _subscriptions = Make<::Skein::V6::SkeinSubscriptions>();
    std::optional<::Skein::V6::SkeinStartOptions> _options;  // of the last connect
    Ref<::Skein::V6::SkeinClient> _client;
    Ref<::Skein::V6::SkeinClient> _lastClient;  // may still be leaving its session
    Task<> _leaving;
    CancellationSource _connecting;  // cancelled by whatever comes next
    std::vector<Subscription> _listeners;
    bool _isDisposed = false;
};

}  // namespace Kavo::Core
