#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Corbel::V6 {

// How long polling lays messages end to end in a body: a type and a length of four bytes each, highest first, then the
// content.
struct LongPollingFrame {
    enum class Type : std::int32_t { Close, Binary };

    Type Kind = Type::Binary;
    std::string Payload;  // of a Close: why

    std::string Write() const;
    // Leaves out frames of other types, and one that is cut off. Throws an IoError for a negative length.
    static std::vector<LongPollingFrame> ReadAll(std::string_view body);
    // Whether the body ends with a frame's end.
    static bool IsWhole(std::string_view body);
};

}  // namespace Corbel::V6
