#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Corbel::V6 {

// The form in which long polling puts messages end to end into a body: a type and a length of four bytes each, highest
// first, then the content.
struct LongPollingFrame {
    enum class Type : std::int32_t { Close, Binary };

    Type Kind = Type::Binary;
    std::string Payload;  // the reason, if this is a Close

    std::string Write() const;
    // Leaves out frames of other types, and one that is cut off. Throws an IoError for a negative length.
    static std::vector<LongPollingFrame> ReadAll(std::string_view body);
    // Whether the body ends with a frame's end.
    static bool IsWhole(std::string_view body);
};

}  // namespace Corbel::V6
