#pragma once

#include "Libraries/Corbel.V6/Clients/ClientBase.h"
#include "Libraries/Messaging.V6/MessagingClientSettings.h"
#include "Libraries/Messaging.V6/MessagingConnector.h"
#include "Libraries/Messaging.V6/MessagingSubscriptions.h"

namespace Messaging::V6 {

// Receives the messages that the server pushes to this player. Once started, it connects and reconnects until it is
// stopped, and passes the messages to the subscriptions.
class MessagingClient : public ClientBase {
public:
    struct Services {
        Ref<MessagingObserver> Observer;
        Ref<MessagingMatcher> Matcher;
        Ref<ICorbelClientFactory> Connections;
        Ref<MessagingSubscriptions> Subscriptions;
    };
    MessagingClient(ClientParts parts, const MessagingClientSettings& settings, Services services);

    void Created() override;

private:
    Task<> Connect(CancellationToken token) override { return _messages->Start(std::move(token)); }
    Task<> Disconnect(bool graceful) override { return _messages->Stop(graceful); }
    Task<> End() override;
    void OnStop() override { _connector->ForgetConnection(); }
    void OnWanted(bool isWanted) override;

    // Ticks again and again, which shows the alert engine that this client is alive.
    Task<> Tick(CancellationToken token);

    const Ref<MessagingObserver> _observer;
    const Ref<MessagingConnector> _connector;
    const Ref<MessagingSubscriptions> _subscriptions;
    const Ref<SubscribableStream<MessagingMessage>> _messages;
    const Ref<IExplicitConfirmationObserver> _confirmationObserver;
    const TimeSpan _tickInterval;  // zero without loopback
    CancellationSource _ticking;
    std::optional<TimeSpan> _lastTick;
    Subscription _testMessages;
};

}  // namespace Messaging::V6
