#pragma once

#include <optional>

#include "Base/Collections.h"
#include "Base/Uri.h"

namespace Corbel::V6 {

using namespace Base;

// What one client connects to, and as whom.
struct ConnectionSettings {
    // An address as ConvertToUri takes it; throws an ArgumentError for another one.
    explicit ConnectionSettings(std::string address, std::string destination = "");

    std::string Address;
    Base::Uri Uri;
    std::string Destination;  // where messages come from and go to
    std::string AccessToken;
    // The id of a session to continue instead of beginning a new one.
    std::optional<std::string> SessionId;
    std::string TenantId;  // must be that of the session
    // Tells the server who connects; see CreateClientInfo.
    OrderedMap<std::string, std::optional<std::string>> ClientInfo;
    OrderedMap<std::string, std::string> ExtraParams;

    const std::string& Host() const { return Uri.Host; }
    bool IsSecure() const { return Uri.Scheme == "https"; }
};

}  // namespace Corbel::V6
