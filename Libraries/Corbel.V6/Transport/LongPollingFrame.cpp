/*
 * Turns frames into bytes and back. ReadAll() and IsWhole() both walk through a body with
 * TakeFrame(), which shortens the view without copying, and stop at the first frame that is cut
 * off.
 */
#include "Libraries/Corbel.V6/Transport/LongPollingFrame.h"

#include "Base/Errors.h"
#include "Base/Numbers.h"

namespace Corbel::V6 {

static constexpr std::size_t HeaderSize = 8;

static void AppendNumber(std::string& bytes, std::int32_t number) {
    for (int shift = 24; shift >= 0; shift -= 8) {
        // Keeps the lowest eight bits of each shift, so 258 becomes the bytes 0, 0, 1, 2.
        bytes += static_cast<char>(number >> shift);
    }
}

static std::int32_t ReadNumber(std::string_view bytes) {
    std::uint32_t number = 0;
    for (char byte : bytes.substr(0, 4)) {
        // Without the unsigned cast, a byte from 128 up could become negative and overwrite the
        // higher bits.
        number = number << 8 | static_cast<std::uint8_t>(byte);
    }
    return static_cast<std::int32_t>(number);
}

// Removes the next frame from the body and returns it. Returns an empty text if the frame isn't complete.
static std::string_view TakeFrame(std::string_view& body) {
    if (body.size() < HeaderSize) {
        return {};
    }
    auto size = ReadNumber(body.substr(4));
    if (size < 0) {
        throw Base::IoError("A polled frame has a negative length.");
    }
    // The check above keeps this subtraction from wrapping. A body of 10 bytes with a length of 3
    // has only 2 bytes of content, so it is incomplete.
    if (body.size() - HeaderSize < static_cast<std::size_t>(size)) {
        return {};
    }
    // Even a frame without content has 8 bytes here, so an empty result can only mean an
    // incomplete one.
    auto frame = body.substr(0, HeaderSize + size);
    body.remove_prefix(frame.size());
    return frame;
}

std::string LongPollingFrame::Write() const {
    std::string bytes;
    bytes.reserve(HeaderSize + Payload.size());
    AppendNumber(bytes, static_cast<std::int32_t>(Kind));
    AppendNumber(bytes, Base::Narrow<std::int32_t>(Payload.size()));
    return bytes + Payload;
}

std::vector<LongPollingFrame> LongPollingFrame::ReadAll(std::string_view body) {
    std::vector<LongPollingFrame> frames;
    for (auto frame = TakeFrame(body); !frame.empty(); frame = TakeFrame(body)) {
        auto type = static_cast<Type>(ReadNumber(frame));
        if (type == Type::Close || type == Type::Binary) {
            frames.push_back({type, std::string(frame.substr(HeaderSize))});
        }
    }
    return frames;
}

bool LongPollingFrame::IsWhole(std::string_view body) {
    while (!TakeFrame(body).empty()) {
    }
    // Bytes left over belong to a frame that is cut off. An empty body counts as whole.
    return body.empty();
}

}  // namespace Corbel::V6
