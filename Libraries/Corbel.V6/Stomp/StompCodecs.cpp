/*
 * Turns an outgoing message into a SEND frame: the headers that the frame needs come first, then
 * the message's own, and the payload becomes the body.
 */
#include "Libraries/Corbel.V6/Stomp/StompCodecs.h"

#include "Libraries/Corbel.V6/Alerting/DuplicatedMessageHeader.h"

namespace Corbel::V6 {

StompFrame StompMessageCodec::Encode(const CorbelMessage& message) {
    StompFrame frame{.Command = StompCommand::Send,
                     .Headers = {{"destination", _destination},
                                 {"content-length", std::to_string(message.Payload.size())},
                                 {"receipt", message.Id}},
                     .Body = message.Payload};
    for (const auto& [name, value] : message.Headers) {
        // emplace() keeps an entry that is already there, so header->second is the value that
        // stays and value the one that is lost.
        auto [header, isNew] = frame.Headers.emplace(name, value);
        if (!isNew) {
            _alertHandler->HandleEvent(
                "DuplicatedMessageHeader",
                DuplicatedMessageHeader{message.Headers, name, header->second, value, message.Text()}.Text());
        }
    }
    return frame;
}

}  // namespace Corbel::V6
