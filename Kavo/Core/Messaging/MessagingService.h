#pragma once

#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Kavo/Core/Messaging/IMessagingService.h"
#include "Kavo/Core/Network/IServerConfig.h"
#include "Libraries/Messaging.V6/MessagingClientFactory.h"

namespace Kavo::Core {

// Connects once the player is logged in, and stays connected until the app scope ends. The client reconnects by itself;
// it works on a thread of its own, and by real time.
class MessagingService final : public Object, public IMessagingService {
public:
    // `server` and `clients` can only be resolved where players can log in.
    MessagingService(Lazy<IServerConfig> server, Lazy<::Messaging::V6::MessagingClientFactory> clients,
                     Ref<ILoginStateProvider> login)
        : _server(std::move(server)), _clients(std::move(clients)), _login(std::move(login)) {}

    Event<>& ConnectionLost() override { return _connectionLost; }
    Event<>& ConnectionRestored() override { return _connectionRestored; }
    bool IsConnected() const override { return _isConnected; }
    void Start() override;
    // Doesn't wait until the client has ended, which takes a few more frames.
    void Dispose() override;

private:
    class Listener;

    ::Messaging::V6::MessagingSubscriptions& Subscriptions() override { return *_subscriptions; }
    Task<> ConnectAsync(CancellationToken token);
    void OnStateChanged(Corbel::V6::ClientState state);

    const Lazy<IServerConfig> _server;
    const Lazy<::Messaging::V6::MessagingClientFactory> _clients;
    const Ref<ILoginStateProvider> _login;
    const Ref<::Messaging::V6::MessagingSubscriptions> _subscriptions = Make<::Messaging::V6::MessagingSubscriptions>();
    Ref<::Messaging::V6::MessagingClient> _client;
    CancellationSource _disposing;
    bool _isConnected = false;
    Event<> _connectionLost;
    Event<> _connectionRestored;
};

}  // namespace Kavo::Core
