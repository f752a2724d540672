#pragma once

#include "Kavo/Core/Attribution/DeepLinkData.h"

namespace Kavo::Core {

// The library of the service that knows which advertisement or link brought a player. Lives as long as the program.
class IAttributionClient {
public:
    virtual ~IAttributionClient() = default;
    // Tells the service of this start of the program, once. Gives the installation's id there, which may be empty.
    virtual Task<std::string> StartAsync() = 0;
    // Raised with each link, from the first start on.
    virtual Event<DeepLinkData>& LinkReceived() = 0;
    // By this token the service notices that the game was removed from the device.
    virtual void SetUninstallToken(const std::string& token) = 0;
};

}  // namespace Kavo::Core
