#pragma once

namespace ClientLibraries::Common {

using namespace Base;

// A hash that is the same on every device and in every run. Stored hashes are compared with new ones, so it must never
// change.
std::int32_t GetPersistentHash(std::string_view text);

}  // namespace ClientLibraries::Common
