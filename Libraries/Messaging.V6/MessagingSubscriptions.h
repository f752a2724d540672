#pragma once

#include "Libraries/Corbel.V6/Subscriptions/SubscriptionRegistry.h"
#include "Libraries/Messaging.V6/MessagingConfirmations.h"

namespace Messaging::V6 {

// Which subscriber gets which messages. Subscriptions can be made before there is a client, and stay when it is gone.
class MessagingSubscriptions : public SubscriptionRegistry<MessagingMessage> {
public:
    // Subscribes to messages whose JSON payload is a TPayload. The handler is called on the client's task runner, which
    // waits for it.
    template <class TPayload>
    [[nodiscard]] Subscription Subscribe(std::string type, std::function<Task<>(MessageContext<TPayload>)> handler,
                                         MessageMetadataSettings settings = {}) {
        auto confirmations = [weak = Weak<MessagingSubscriptions>(Self(this))](const MessagingMessage& message) {
            auto self = weak.lock();
            auto confirming = self ? self->_confirmations.load() : nullptr;
            return confirming ? confirming->For(message) : [] { return ReadyTask(); };
        };
        return Add(Make<MessageSubscription<MessagingMessage, TPayload>>(std::move(type), std::move(handler), settings,
                                                                         std::move(confirmations)),
                   false);
    }

    // Sets the confirmations of the client that delivers from now on.
    void SetConfirmations(Ref<MessagingConfirmations> confirmations) { _confirmations = std::move(confirmations); }

private:
    std::atomic<Ref<MessagingConfirmations>> _confirmations;
};

}  // namespace Messaging::V6
