#pragma once

namespace Kavo::Core {

// The moment at which it strikes that hour where the player is, some days after the day of `from`. This is right even
// if the clocks change until then.
UtcTime AtLocalHour(UtcTime from, int daysLater, int hour);

}  // namespace Kavo::Core
