/*
 * Converts between WebSocketFrame values and the bytes of RFC 6455. Writing yields one complete
 * masked frame. Reading collects bytes through Add, and Next then cuts off one frame per call,
 * until it returns nothing and more bytes are needed.
 */
#include "Libraries/Corbel.V6/WebSockets/WebSocketFrames.h"

#include "Base/Crypto.h"
#include "Libraries/Corbel.V6/WebSockets/WebSocketExceptions.h"

namespace Corbel::V6 {

// FinalBit and CompressedBit belong to a frame's first byte, MaskBit to its second, which also
// holds the length.
static constexpr std::uint8_t FinalBit = 0x80;
static constexpr std::uint8_t CompressedBit = 0x40;
static constexpr std::uint8_t MaskBit = 0x80;

// Writes the high byte first: 258 in two bytes becomes 01 02.
static void AppendNumber(std::string& text, std::uint64_t number, int bytes) {
    for (int i = bytes - 1; i >= 0; i--) {
        text += static_cast<char>(number >> (8 * i));
    }
}

std::string WriteClientFrame(const WebSocketFrame& frame) {
    std::string bytes;
    auto size = frame.Payload.size();
    // 14 is the longest header: 2 bytes, 8 for the length and 4 for the mask.
    bytes.reserve(size + 14);
    bytes += static_cast<char>((frame.IsFinal ? FinalBit : 0) | (frame.IsCompressed ? CompressedBit : 0) |
                               static_cast<std::uint8_t>(frame.Opcode));
    // Up to 125 the length fits in the second byte. There, 126 announces a length of two bytes and
    // 127 one of eight: 300 becomes FE 01 2C.
    if (size < 126) {
        AppendNumber(bytes, MaskBit | size, 1);
    } else if (size <= 0xFFFF) {
        AppendNumber(bytes, MaskBit | 126, 1);
        AppendNumber(bytes, size, 2);
    } else {
        AppendNumber(bytes, MaskBit | 127, 1);
        AppendNumber(bytes, size, 8);
    }
    auto mask = Crypto::RandomBytes(4);
    bytes += mask;
    auto start = bytes.size();
    bytes += frame.Payload;
    for (std::size_t i = 0; i < size; i++) {
        bytes[start + i] ^= mask[i & 3];
    }
    return bytes;
}

void WebSocketFrameReader::Add(std::string_view bytes) {
    // Drops the frames that Next has returned. Doing it here moves the remaining bytes once per
    // Add, not once per frame.
    _received.erase(0, std::exchange(_position, 0));
    _received += bytes;
}

std::optional<WebSocketFrame> WebSocketFrameReader::Next() {
    auto rest = std::string_view(_received).substr(_position);
    if (rest.size() < 2) {
        return std::nullopt;
    }
    auto first = static_cast<std::uint8_t>(rest[0]);
    auto second = static_cast<std::uint8_t>(rest[1]);
    auto opcode = first & 0x0F;
    auto isControl = opcode >= 8;
    auto isFinal = (first & FinalBit) != 0;
    // Refuses reserved bits, masked frames, the unassigned opcodes 3 to 7 and 11 to 15, and
    // control frames that are split, compressed or longer than 125 bytes.
    if ((first & 0x30) || (second & MaskBit) || (opcode > 2 && !isControl) || opcode > 10 ||
        (isControl && (!isFinal || (first & CompressedBit) || second > 125))) {
        throw WebSocketException("The server sent an invalid frame.");
    }
    std::uint64_t size = second;
    std::size_t headerSize = 2;
    if (second >= 126) {
        headerSize += second == 126 ? 2 : 8;
        if (rest.size() < headerSize) {
            return std::nullopt;
        }
        size = 0;
        for (char byte : rest.substr(2, headerSize - 2)) {
            size = size << 8 | static_cast<std::uint8_t>(byte);
        }
    }
    // Checked before the payload is complete, so that an oversized frame isn't collected first.
    if (size > _limit) {
        throw WebSocketException("The server sent a message that is too long.");
    }
    // Can't go below zero, as the whole header is known to be there. Until the payload is too,
    // _position stays, and the next call reads the header again.
    if (rest.size() - headerSize < size) {
        return std::nullopt;
    }
    _position += headerSize + size;
    return WebSocketFrame{.Opcode = static_cast<WebSocketOpcode>(opcode),
                          .Payload = std::string(rest.substr(headerSize, size)),
                          .IsFinal = isFinal,
                          .IsCompressed = (first & CompressedBit) != 0};
}

}  // namespace Corbel::V6
