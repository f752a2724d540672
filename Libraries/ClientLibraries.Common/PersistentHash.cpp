/*
 * Hashes the UTF-16 units of a text alternately into two lanes and joins these into one number.
 */
#include "Libraries/ClientLibraries.Common/PersistentHash.h"

namespace ClientLibraries::Common {

std::int32_t GetPersistentHash(std::string_view text) {
    // Unsigned, so that overflow wraps around in a defined way.
    std::uint32_t lanes[] = {352654597, 352654597};
    std::size_t next = 0;
    for (const char16_t unit : Text::Utf16Units(text)) {
        auto& lane = lanes[next++ % 2];
        lane = lane * 33 ^ unit;
    }
    return static_cast<std::int32_t>(lanes[0] + lanes[1] * 1566083941);
}

}  // namespace ClientLibraries::Common
