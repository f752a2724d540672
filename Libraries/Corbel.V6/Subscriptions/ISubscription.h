#pragma once

#include "Base/Collections.h"
#include "Base/Task.h"

namespace Corbel::V6 {

using namespace Base;

// Gets the messages of one payload type, one after the other.
template <class TMessage>
class ISubscription {
public:
    virtual ~ISubscription() = default;
    virtual const std::string& MessageType() const = 0;
    virtual Task<> HandleAsync(TMessage message) = 0;
};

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

}  // namespace Corbel::V6
