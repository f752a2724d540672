#pragma once

#include <string>

#include "Base/Collections.h"
#include "Base/Enums.h"
#include "Base/Errors.h"

namespace Corbel::V6 {

using namespace Base;

enum class StompCommand : std::int32_t {
    Heartbeat = -1,
    Send,
    Subscribe,
    Unsubscribe,
    Begin,
    Commit,
    Abort,
    Ack,
    NAck,
    Disconnect,
    Connect,
    Stomp,
    Connected,
    Message,
    Receipt,
    Error,
};
BOOST_DESCRIBE_ENUM(StompCommand, Heartbeat, Send, Subscribe, Unsubscribe, Begin, Commit, Abort, Ack, NAck, Disconnect,
                    Connect, Stomp, Connected, Message, Receipt, Error)
inline Enums::WireTexts WireNames(StompCommand) {
    return {{StompCommand::NAck, "NACK"}};
}

class StompException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "StompException"; }
};

// The received data is not a valid frame.
class StompValidationException : public StompException {
public:
    using StompException::StompException;
    const char* TypeName() const noexcept override { return "StompValidationException"; }
};

// A message of STOMP 1.2.
struct StompFrame {
    StompCommand Command = StompCommand::Heartbeat;
    OrderedMap<std::string, std::string> Headers;
    std::string Body;

    // Returns an empty text if there is no such header.
    const std::string& Header(std::string_view name) const;

    // Returns the frame as one message of the transport.
    std::string Write() const;
    // Ignores what follows the end of the frame. Throws a StompValidationException if the frame is invalid.
    static StompFrame Read(std::string_view bytes);

    // For logs, without the body.
    std::string Text() const;
};

// How often each side lets the other know that it is there, in milliseconds; zero for never.
struct StompHeartbeat {
    int SendIntervalMs = 0;
    int ReceiveIntervalMs = 0;

    // Reads the "heart-beat" header of a frame. Anything but two parts means no heart-beats; parts that are no numbers
    // throw a StompException.
    static StompHeartbeat Parse(std::string_view text);
    std::string Text() const { return std::to_string(SendIntervalMs) + "," + std::to_string(ReceiveIntervalMs); }
    // Returns the intervals that follow from this offer of a client and the server's answer, as the client sees them.
    StompHeartbeat NegotiateWith(const StompHeartbeat& server) const;
};

}  // namespace Corbel::V6
