#pragma once

namespace ClientLibraries::Common {

using namespace Base;

// Tells whether the network can be reached. On the main thread.
class INetworkStateMonitor {
public:
    virtual ~INetworkStateMonitor() = default;
    // At each change of the network, also from one that can be reached to another.
    virtual Event<bool>& NetworkAvailableChanged() = 0;
};

}  // namespace ClientLibraries::Common
