#pragma once

#include "Libraries/Corbel.V6/Clients/MessageCodec.h"

namespace Skein::V6 {

using namespace Corbel::V6;

// A message of the game, with a JSON payload and the payload's type. Control messages are about the session itself and
// need no type.
class SkeinMessage : public CorbelMessage {
public:
    static constexpr auto TypeHeader = "Message-Entity-Type";
    static constexpr auto ControlHeader = "Control-Message";

    SkeinMessage(std::string payload, std::string payloadType)
        : CorbelMessage(std::move(payload), {{TypeHeader, std::move(payloadType)}}) {}
    // Reads a received message. Throws an InvalidMessageException if it has neither a payload type nor a command.
    explicit SkeinMessage(CorbelMessage message);

    const std::string& PayloadType() const { return Headers.at(TypeHeader); }
    // The command of a control message; empty for a message of the game.
    std::optional<std::string> Control() const;
};

}  // namespace Skein::V6
