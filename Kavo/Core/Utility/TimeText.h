#pragma once

namespace Kavo::Core {

// The time left as countdowns show it: "2d 5h", "5:07:09" or "07:09". Zero for what is past.
std::string FormatTimeSpan(std::int64_t totalSeconds);

}  // namespace Kavo::Core
