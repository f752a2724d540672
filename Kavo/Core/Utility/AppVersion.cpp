#include "Kavo/Core/Utility/AppVersion.h"

#include <charconv>

namespace Kavo::Core {

// The first part, which is cut off the version.
static std::int32_t TakePart(std::string_view& version) {
    const auto dot = version.find('.');
    const auto part = Text::Trim(version.substr(0, dot));
    version = dot == std::string_view::npos ? "" : version.substr(dot + 1);

    const char* begin = part.data() + (part.starts_with('+') ? 1 : 0);
    const char* end = part.data() + part.size();
    std::int32_t number = 0;
    const auto read = std::from_chars(begin, end, number);
    return read.ec == std::errc() && read.ptr == end ? number : 0;
}

std::strong_ordering CompareAppVersions(std::string_view left, std::string_view right) {
    while (!left.empty() || !right.empty()) {
        const auto leftPart = TakePart(left);
        const auto rightPart = TakePart(right);
        if (leftPart != rightPart) {
            return leftPart <=> rightPart;
        }
    }
    return std::strong_ordering::equal;
}

}  // namespace Kavo::Core
