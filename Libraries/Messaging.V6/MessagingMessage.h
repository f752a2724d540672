#pragma once

#include "Libraries/Corbel.V6/Clients/MessageCodec.h"

namespace Messaging::V6 {

using namespace Corbel::V6;

// A message with a JSON payload and the payload's type.
class MessagingMessage : public CorbelMessage {
public:
    static constexpr auto TypeHeader = "message-type";

    MessagingMessage(std::string payload, std::string payloadType)
        : CorbelMessage(std::move(payload), {{TypeHeader, std::move(payloadType)}}) {}
    // Reads a received message. Throws an InvalidMessageException if it has no payload type.
    explicit MessagingMessage(CorbelMessage message);

    const std::string& PayloadType() const { return Headers.at(TypeHeader); }
};

}  // namespace Messaging::V6
