#pragma once

#include <algorithm>
#include <chrono>
#include <cstdint>
#include <ratio>

namespace Base {

// Ticks of 100 ns.
using TimeSpan = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
// Years 1 to 9999; counted from the start of 1970, so the smallest date is negative.
using UtcTime = std::chrono::time_point<std::chrono::system_clock, TimeSpan>;

// More than 28,000 years count as that many, so that a date can still be added; NaN counts as none.
constexpr TimeSpan Seconds(double seconds) {
    constexpr double limit = 9e11;
    return seconds != seconds
               ? TimeSpan::zero()
               : std::chrono::round<TimeSpan>(std::chrono::duration<double>(std::clamp(seconds, -limit, limit)));
}

constexpr double ToSeconds(TimeSpan span) {
    return std::chrono::duration<double>(span).count();
}

// 0001-01-01T00:00:00, "never" in some stored records.
inline constexpr UtcTime SmallestTime{TimeSpan(-621'355'968'000'000'000)};
// The last tick of 9999, "for ever" in some stored records.
inline constexpr UtcTime LargestTime{TimeSpan(2'534'023'007'999'999'999)};

}  // namespace Base
