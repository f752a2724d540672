/*
 * Refuses a received message without a type header, so that PayloadType() can rely on finding one.
 */
#include "Libraries/Messaging.V6/MessagingMessage.h"

namespace Messaging::V6 {

MessagingMessage::MessagingMessage(CorbelMessage message) : CorbelMessage(std::move(message)) {
    if (!Headers.contains(TypeHeader)) {
        throw InvalidMessageException("Message with id " + Id + " has no header '" + TypeHeader + "'");
    }
}

}  // namespace Messaging::V6
