#include "Libraries/Skein.V6/SkeinMessage.h"

namespace Skein::V6 {

SkeinMessage::SkeinMessage(CorbelMessage message) : CorbelMessage(std::move(message)) {
    if (!Headers.contains(TypeHeader) && !Headers.contains(ControlHeader)) {
        throw InvalidMessageException("Can't deserialize message with id " + Id);
    }
}

std::optional<std::string> SkeinMessage::Control() const {
    const auto found = Headers.find(ControlHeader);
    return found != Headers.end() ? std::optional(found->second) : std::nullopt;
}

}  // namespace Skein::V6
