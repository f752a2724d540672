#pragma once

namespace ClientLibraries::Common {

using namespace Base;

// Raises an event on the main thread when the device gains or loses its network.
class INetworkStateMonitor {
public:
    virtual ~INetworkStateMonitor() = default;
    // Raised at each change, also when the device moves from one network to another without losing its connection.
    virtual Event<bool>& NetworkAvailableChanged() = 0;
};

}  // namespace ClientLibraries::Common
