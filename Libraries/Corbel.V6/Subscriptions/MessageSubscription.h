#pragma once

#include "Base/Json.h"
#include "Libraries/Corbel.V6/Subscriptions/ISubscription.h"

namespace Corbel::V6 {

// Confirms one message to the server. Ends when the confirmation has been sent.
using ConfirmationCallback = std::function<Task<>()>;

// What a subscription's handler gets. Headers are empty unless the subscription asks for them. ConfirmAsync may always
// be called, but does nothing unless the subscription asks for it.
template <class TPayload>
struct MessageContext {
    TPayload Payload{};
    OrderedMap<std::string, std::string> Headers;
    ConfirmationCallback ConfirmAsync = [] { return ReadyTask(); };
};

// What a subscription asks for beside the payload.
struct MessageMetadataSettings {
    bool IsConfirmationEnabled = false;
    bool IsHeadersEnabled = false;
};

// Reads the JSON payload of each message and passes it to the handler. If the payload can't be read, HandleAsync()
// fails and the handler isn't called.
template <class TMessage, class TPayload>
class MessageSubscription : public Object, public ISubscription<TMessage> {
public:
    using Handler = std::function<Task<>(MessageContext<TPayload> context)>;
    // Returns the callback that confirms a message. Called for each message if the settings enable confirmation.
    using Confirmations = std::function<ConfirmationCallback(const TMessage& message)>;

    MessageSubscription(std::string messageType, Handler handler, MessageMetadataSettings settings = {},
                        Confirmations confirmations = nullptr)
        : _messageType(std::move(messageType)),
          _handler(std::move(handler)),
          _settings(settings),
          _confirmations(std::move(confirmations)) {}

    const std::string& MessageType() const override { return _messageType; }
    Task<> HandleAsync(TMessage message) override {
        MessageContext<TPayload> context{.Payload = Json::Read<TPayload>(message.Payload)};
        if (_settings.IsHeadersEnabled) {
            context.Headers = message.Headers;
        }
        if (_settings.IsConfirmationEnabled && _confirmations) {
            context.ConfirmAsync = _confirmations(message);
        }
        co_await _handler(std::move(context));
    }

private:
    const std::string _messageType;
    const Handler _handler;
    const MessageMetadataSettings _settings;
    const Confirmations _confirmations;
};

}  // namespace Corbel::V6
