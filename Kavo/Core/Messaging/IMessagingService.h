#pragma once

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
        Handler<TPayload> onMain = [handler = std::move(handler)](Corbel::V6::MessageContext<TPayload> context) {
            return CallOnMain(handler, std::move(context));
        };
        return Subscriptions().template Subscribe<TPayload>(std::move(type), std::move(onMain), settings);
    }

protected:
    virtual ::Messaging::V6::MessagingSubscriptions& Subscriptions() = 0;

private:
    template <class TPayload>
    static Task<> CallOnMain(Handler<TPayload> handler, Corbel::V6::MessageContext<TPayload> context) {
        co_await MainThread();
        co_await handler(std::move(context));
    }
};

}  // namespace Kavo::Core
