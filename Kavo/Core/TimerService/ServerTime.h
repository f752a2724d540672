#pragma once

namespace Kavo::Core {

// The device's clock, corrected by what the back end's answers say: events begin and end for everybody at once, however
// wrong a player's clock is. Until the first answer it is the device's. Any thread.
namespace ServerTime {

UtcTime UtcNow();
// Since 1970, rounded down.
std::int64_t UnixSeconds();
std::int64_t UnixMilliseconds();

// Throws an ArgumentError outside the years 1 to 9999.
UtcTime FromUnixSeconds(std::int64_t unixSeconds);
// Below 0 for a time that is past.
std::int64_t SecondsUntil(std::int64_t unixSeconds);
bool HasReached(std::int64_t unixSeconds);

// Call this when an answer has come, with its date, which has whole seconds, and the time that the exchange took.
void Observe(UtcTime date, TimeSpan roundTrip);

}  // namespace ServerTime

}  // namespace Kavo::Core
