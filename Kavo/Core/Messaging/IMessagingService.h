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
    // Returns at once.
    virtual void Start() = 0;

    // Messages of one type, whose payload is the JSON of a TPayload. They come one after the other: the next one waits
    // for the handler. Subscribe before the start, or the first messages find nobody.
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
