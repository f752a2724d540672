/*
 * Builds a message and settles its Id; a "message-id" header that is present but empty gives an
 * empty Id.
 */
#include "Libraries/Corbel.V6/CorbelMessage.h"

#include "Base/Guid.h"

namespace Corbel::V6 {

CorbelMessage::CorbelMessage(std::string payload, OrderedMap<std::string, std::string> headers)
    : Payload(std::move(payload)), Headers(std::move(headers)) {
    // Searches the member, because the parameter of nearly the same name has already been moved
    // from.
    auto id = Headers.find("message-id");
    Id = id != Headers.end() ? id->second : Guid::New().Text();
}

}  // namespace Corbel::V6
