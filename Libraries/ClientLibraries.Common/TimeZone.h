#pragma once

namespace ClientLibraries::Common {

using namespace Base;

// The device's time zone at the given time, in the form that the services expect: "UTC+02:00".
std::string GetTimeZone(UtcTime time);
// The local time with its zone: "2024-03-05T14:07:09+01:00".
std::string GetLocalTimeWithOffset(UtcTime time);

}  // namespace ClientLibraries::Common
