#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Corbel::V6 {

enum class WebSocketOpcode : std::uint8_t { Continuation = 0, Text = 1, Binary = 2, Close = 8, Ping = 9, Pong = 10 };

struct WebSocketFrame {
    WebSocketOpcode Opcode = WebSocketOpcode::Binary;
    std::string Payload;
    // Whether this is the last frame of its message.
    bool IsFinal = true;
    // Whether the message is compressed. Only its first frame says so.
    bool IsCompressed = false;
};

// Returns the frame as a client has to send it: masked, so that no proxy on the way takes its content for commands.
std::string WriteClientFrame(const WebSocketFrame& frame);

// Finds the frames in what a server sends. Throws a WebSocketException for what no server may send.
class WebSocketFrameReader {
public:
    // `limit` is for the payload of a frame.
    explicit WebSocketFrameReader(std::size_t limit) : _limit(limit) {}

    void Add(std::string_view bytes);
    // Returns nothing until the next frame is complete.
    std::optional<WebSocketFrame> Next();

private:
    const std::size_t _limit;
    std::string _received;
    std::size_t _position = 0;  // of the next frame in _received
};

}  // namespace Corbel::V6
