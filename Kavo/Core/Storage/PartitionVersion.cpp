/*
 * Turns a partition's versions into one text of four numbers and back; Format and Parse have to
 * keep the same order.
 */
#include "Kavo/Core/Storage/PartitionVersion.h"

#include <charconv>

namespace Kavo::Core {

std::string PartitionVersions::Format() const {
    return std::to_string(Current.T) + ":" + std::to_string(Current.SeqNum) + ":" + std::to_string(Confirmed.T) + ":" +
           std::to_string(Confirmed.SeqNum);
}

std::optional<PartitionVersions> PartitionVersions::Parse(std::string_view text) {
    PartitionVersions versions;
    const char* next = text.data();
    const char* const end = next + text.size();
    for (auto* number :
         {&versions.Current.T, &versions.Current.SeqNum, &versions.Confirmed.T, &versions.Confirmed.SeqNum}) {
        const auto [after, error] = std::from_chars(next, end, *number);
        const bool isLast = number == &versions.Confirmed.SeqNum;
        // "5:1:0" fails at its third number, where the text ends though one more is due.
        if (error != std::errc() || (after == end ? !isLast : *after != ':')) {
            return std::nullopt;
        }
        // Steps over the colon, but not past the end of the text.
        next = isLast ? after : after + 1;
    }
    return versions;
}

}  // namespace Kavo::Core
