/*
 * Finds out what the client runs on and lists such facts under the keys sent to servers.
 */
#include "Libraries/Corbel.V6/Settings/ClientInfo.h"

#include <sys/utsname.h>

namespace Corbel::V6 {

ClientInfo ClientInfo::OfThisDevice() {
    // Zeroed, so that the names are empty if uname() fails.
    utsname system{};
    ::uname(&system);
    // Takes the two-digit year of the standard: 202002 / 100 is 2020, and % 100 gives 20, so "C++
    // 20".
    return {.Runtime = "C++ " + std::to_string(__cplusplus / 100 % 100),
            .OsName = system.sysname,
            .OsVersion = system.release};
}

OrderedMap<std::string, std::optional<std::string>> CreateClientInfo(const ClientInfo& info) {
    return {{"corbelVersion", "6.1.9"},
            {"runtime", info.Runtime},
            {"osName", info.OsName},
            {"osVersion", info.OsVersion},
            {"browser", std::nullopt}};
}

}  // namespace Corbel::V6
