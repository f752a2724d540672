#pragma once

#include "Kavo/Core/Messaging/MainThreadHandler.h"
#include "Libraries/Messaging.V6/MessagingSubscriptions.h"

namespace Kavo::Core {

// The connection over which servers tell the game what happens. Main thread only.
class IMessagingService {
public:
    template <class TPayload>
    using Handler = std::function<Task<>(Corbel::V6::MessageContext<TPayload> context)>;

    virtual ~IMessagingService() = default;

    virtual Event<>& ConnectionLost() = 0;
    virtual Event<>& ConnectionRestored() = 0;
    virtual bool IsConnected() const = 0;
    // Returns at once, before there is a connection.
    virtual void Start() = 0;

    // Calls the handler with each message of that type, whose payload is the JSON of a TPayload. The next message waits
    // until the handler has finished. Subscribe before Start(), or the first messages are lost.
    template <class TPayload>
    [[nodiscard]] Subscription Subscribe(std::string type, Handler<TPayload> handler,
                                         Corbel::V6::MessageMetadataSettings settings = {}) {
        MainThreadHandler<Corbel::V6::MessageContext<TPayload>> onMain(std::move(handler));
        return onMain.EndingWith(
            Subscriptions().template Subscribe<TPayload>(std::move(type), onMain.ForClient(), settings));
    }

protected:
    virtual ::Messaging::V6::MessagingSubscriptions& Subscriptions() = 0;
};

}  // namespace Kavo::Core
