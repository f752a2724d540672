/*
 * Hands clients the network and application events of a device, which a test raises through the
 * public fields. Clients get references to these fields, so the device must outlive their use of
 * them.
 */
#pragma once

#include "Libraries/ClientLibraries.Common/IApplicationStateMonitor.h"
#include "Libraries/ClientLibraries.Common/INetworkStateMonitor.h"

namespace Corbel::V6 {

using namespace Base;

// The phone, as far as clients know it.
struct TestDevice : ClientLibraries::Common::INetworkStateMonitor, ClientLibraries::Common::IApplicationStateMonitor {
    Event<bool>& NetworkAvailableChanged() override { return Network; }
    Event<>& ApplicationPause() override { return Paused; }
    Event<>& ApplicationResume() override { return Resumed; }
    Event<bool> Network;
    Event<> Paused;
    Event<> Resumed;
};

}  // namespace Corbel::V6
