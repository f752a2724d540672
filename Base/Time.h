#pragma once

#include <chrono>
#include <cstdint>
#include <ratio>

namespace Base {

// Ticks of 100 ns.
using TimeSpan = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
// Years 1 to 9999; counted from the start of 1970, so the smallest date is negative.
using UtcTime = std::chrono::time_point<std::chrono::system_clock, TimeSpan>;

constexpr TimeSpan Seconds(double seconds) {
    return std::chrono::round<TimeSpan>(std::chrono::duration<double>(seconds));
}

constexpr double ToSeconds(TimeSpan span) {
    return std::chrono::duration<double>(span).count();
}

// 0001-01-01T00:00:00, "never" in some stored records.
inline constexpr UtcTime SmallestTime{TimeSpan(-621'355'968'000'000'000)};

}  // namespace Base
