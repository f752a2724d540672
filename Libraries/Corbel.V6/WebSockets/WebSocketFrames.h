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
    // The last one of its message.
    bool IsFinal = true;
    // The first one says so of the whole message.
    bool IsCompressed = false;
};

// As a client has to send it: masked, so that nothing on the way takes the content for commands.
std::string WriteClientFrame(const WebSocketFrame& frame);

// Finds the frames in what a server sends. Throws a WebSocketException for what no server may send.
class WebSocketFrameReader {
public:
    // Of a frame's payload.
    explicit WebSocketFrameReader(std::size_t limit) : _limit(limit) {}

    void Add(std::string_view bytes);
    // Nothing until the next one is complete.
    std::optional<WebSocketFrame> Next();

private:
    const std::size_t _limit;
    std::string _received;
    std::size_t _position = 0;  // of what is still to be read
};

}  // namespace Corbel::V6
