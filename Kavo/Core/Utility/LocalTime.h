#pragma once

namespace Kavo::Core {

// The moment at which it is `hour` o'clock where the player is, `daysLater` days after the day of `from`. This is right
// even if the clocks change until then.
UtcTime AtLocalHour(UtcTime from, int daysLater, int hour);

}  // namespace Kavo::Core
