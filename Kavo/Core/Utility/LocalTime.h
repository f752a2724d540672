#pragma once

namespace Kavo::Core {

// When it strikes that hour where the player is, some days after the day of `from`; also when the clocks change until
// then.
UtcTime AtLocalHour(UtcTime from, int daysLater, int hour);

}  // namespace Kavo::Core
