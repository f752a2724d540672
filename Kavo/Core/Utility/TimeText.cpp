/*
 * Splits seconds into units by division and remainder, and shows the larger units only when they
 * are needed.
 */
#include "Kavo/Core/Utility/TimeText.h"

namespace Kavo::Core {

static std::string TwoDigits(std::int64_t number) {
    return (number < 10 ? "0" : "") + Text::From(number);
}

std::string FormatTimeSpan(std::int64_t totalSeconds) {
    totalSeconds = std::max<std::int64_t>(totalSeconds, 0);
    const auto days = totalSeconds / 86400;
    // For 18429: 5 hours, 307 % 60 = 7 minutes and 9 seconds, so "5:07:09".
    const auto hours = totalSeconds / 3600 % 24;
    const auto minutesAndSeconds = TwoDigits(totalSeconds / 60 % 60) + ":" + TwoDigits(totalSeconds % 60);
    // From a day on, minutes and seconds are dropped.
    if (days > 0) {
        return Text::Format("{0}d {1}h", days, hours);
    }
    return hours > 0 ? Text::From(hours) + ":" + minutesAndSeconds : minutesAndSeconds;
}

}  // namespace Kavo::Core
