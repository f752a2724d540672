#pragma once

namespace Kavo::Core {

// Compares "1.10.2" with "1.9" part by part. What is missing or no number counts as 0, so that "1.2b" is 1.0: the back
// end's limits are set with that in mind.
std::strong_ordering CompareAppVersions(std::string_view left, std::string_view right);

}  // namespace Kavo::Core
