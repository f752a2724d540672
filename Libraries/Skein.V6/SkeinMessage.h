#pragma once

#include "Libraries/Corbel.V6/Clients/MessageCodec.h"

namespace Skein::V6 {

using namespace Corbel::V6;

// What a game says: a JSON payload, and what kind of payload it is. Control messages are about the session itself, and
// need no such kind.
class SkeinMessage : public CorbelMessage {
public:
    static constexpr auto TypeHeader = "Message-Entity-Type";
    static constexpr auto ControlHeader = "Control-Message";

    SkeinMessage(std::string payload, std::string payloadType)
        : CorbelMessage(std::move(payload), {{TypeHeader, std::move(payloadType)}}) {}
    // As it was received. Throws an InvalidMessageException if it is neither of the two.
    explicit SkeinMessage(CorbelMessage message);

    const std::string& PayloadType() const { return Headers.at(TypeHeader); }
    // What a control message says; none for what the game says.
    std::optional<std::string> Control() const;
};

}  // namespace Skein::V6
