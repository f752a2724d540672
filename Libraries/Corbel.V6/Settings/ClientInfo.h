#pragma once

#include <optional>
#include <string>

#include "Base/Collections.h"

namespace Corbel::V6 {

using namespace Base;

// What a client runs on, for servers and telemetry.
struct ClientInfo {
    std::string Runtime;
    std::string OsName;
    std::string OsVersion;
    std::optional<std::string> Browser;

    static ClientInfo OfThisDevice();
};

// The texts that ConnectionSettings::ClientInfo holds.
OrderedMap<std::string, std::optional<std::string>> CreateClientInfo(const ClientInfo& info);

}  // namespace Corbel::V6
