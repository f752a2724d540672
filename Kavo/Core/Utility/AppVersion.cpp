#include "Kavo/Core/Utility/AppVersion.h"

#include "Base/ParseNumber.h"

namespace Kavo::Core {

// Cuts the first part off the version, and returns it.
static std::int32_t TakePart(std::string_view& version) {
    const auto dot = version.find('.');
    const auto part = Text::Trim(version.substr(0, dot));
    version = dot == std::string_view::npos ? "" : version.substr(dot + 1);

    return ParseNumber<std::int32_t>(std::string_view(part).substr(part.starts_with('+') ? 1 : 0)).value_or(0);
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
