#pragma once

#include "Libraries/Corbel.V6/Clients/MessageCodec.h"

namespace Messaging::V6 {

using namespace Corbel::V6;

// A JSON payload, and what kind of payload it is.
class MessagingMessage : public CorbelMessage {
public:
    static constexpr auto TypeHeader = "message-type";

    MessagingMessage(std::string payload, std::string payloadType)
        : CorbelMessage(std::move(payload), {{TypeHeader, std::move(payloadType)}}) {}
    // As it was received. Throws an InvalidMessageException without a payload type.
    explicit MessagingMessage(CorbelMessage message);

    const std::string& PayloadType() const { return Headers.at(TypeHeader); }
};

}  // namespace Messaging::V6
