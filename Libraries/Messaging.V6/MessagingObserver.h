/*
 * Receives the reports of the connector and of the message stream in one place, so that both share
 * the host's state observer and event broker. The base class holds what clients have in common,
 * and this one adds what concerns messages.
 */
#pragma once

#include "Libraries/Corbel.V6/Clients/ClientObserver.h"
#include "Libraries/Corbel.V6/Events/CorbelEventBroker.h"
#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"
#include "Libraries/Corbel.V6/Subscriptions/SubscribableStream.h"
#include "Libraries/Messaging.V6/MessagingMessage.h"

namespace Messaging::V6 {

// The events that a messaging client reports, besides those of its connection.
std::vector<EventConfiguration> MessagingEvents();

class MessagingObserver : public ClientObserver, public ISubscribableStreamHandler<MessagingMessage> {
public:
    MessagingObserver(const Ref<ICorbelLoggerFactory>& loggerFactory, Ref<IEventBroker> eventBroker,
                      Ref<IClientStateObserver> stateObserver)
        : ClientObserver(std::move(eventBroker), "Messaging", std::move(stateObserver)),
          _log(loggerFactory->Create<MessagingObserver>()) {}

    // Called for each new connection.
    void OnConnected();
    // Called when the server's test message arrives, which shows that messages still get through.
    void OnLoopback();

    // The stream calls these four. The first three concern a single message, the last the whole
    // client.
    void OnMessageReceived(const MessagingMessage& message) override;
    void OnUnsubscribedMessage(const MessagingMessage& message) override;
    void OnMessageHandlingFailed(const MessagingMessage& message, const std::exception_ptr& exception) override;
    void OnTerminated(const std::exception_ptr& exception) override;

private:
    const Ref<const CorbelLogger> _log;
};

}  // namespace Messaging::V6
