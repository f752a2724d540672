#pragma once

namespace ClientLibraries::Common {

using namespace Base;

// The device's time zone at that time, as the services want it: UTC+02:00.
std::string GetTimeZone(UtcTime time);
// 2024-03-05T14:07:09+01:00.
std::string GetLocalTimeWithOffset(UtcTime time);

}  // namespace ClientLibraries::Common
