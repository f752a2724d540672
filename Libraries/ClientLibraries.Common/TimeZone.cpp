/*
 * Writes a time's local offset, alone or behind the local date and time.
 */
#include "Libraries/ClientLibraries.Common/TimeZone.h"

#include <ctime>

namespace ClientLibraries::Common {

std::string GetTimeZone(UtcTime time) {
    return "UTC" + Text::LocalOffset(time);
}

std::string GetLocalTimeWithOffset(UtcTime time) {
    // Rounds down before 1970, too, where a cast would round towards zero.
    const std::time_t seconds = std::chrono::floor<std::chrono::seconds>(time).time_since_epoch().count();
    std::tm local{};
    localtime_r(&seconds, &local);
    char text[32];
    return std::string(text, std::strftime(text, sizeof(text), "%Y-%m-%dT%H:%M:%S", &local)) + Text::LocalOffset(time);
}

}  // namespace ClientLibraries::Common
