#pragma once

#include "Base/Json.h"
#include "Libraries/Corbel.V6/Subscriptions/ISubscription.h"

namespace Corbel::V6 {

// Confirms one message to the server; ends when that is out.
using ConfirmationCallback = std::function<Task<>()>;

// What a handler gets that asks for more than the payload. Parts that it didn't ask for are empty, and may be used all
// the same.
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

// Reads the JSON payload of its messages. One that can't be read fails, and doesn't reach the handler.
template <class TMessage, class TPayload>
class MessageSubscription : public Object, public ISubscription<TMessage> {
public:
    using Handler = std::function<Task<>(MessageContext<TPayload> context)>;
    // What confirms a message; asked for each one, if the settings want it.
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
