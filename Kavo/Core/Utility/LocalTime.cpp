/*
 * Turns the moment into local calendar fields, changes these, and has mktime turn them back.
 */
#include "Kavo/Core/Utility/LocalTime.h"

#include <ctime>

namespace Kavo::Core {

UtcTime AtLocalHour(UtcTime from, int daysLater, int hour) {
    const auto seconds = std::chrono::floor<std::chrono::seconds>(from).time_since_epoch().count();
    std::tm local{};
    localtime_r(&seconds, &local);
    // May run past the month's end: mktime makes 32 January 1 February.
    local.tm_mday += daysLater;
    local.tm_hour = hour;
    local.tm_min = 0;
    local.tm_sec = 0;
    // Lets mktime find out whether summer time holds on the new day.
    local.tm_isdst = -1;
    return UtcTime(std::chrono::seconds(std::mktime(&local)));
}

}  // namespace Kavo::Core
