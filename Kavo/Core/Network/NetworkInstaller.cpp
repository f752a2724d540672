#include "Kavo/Core/Network/NetworkInstaller.h"

#include "Kavo/Core/Network/NetworkStatusMonitor.h"

namespace Kavo::Core {

void NetworkInstaller::Install(ContainerBuilder& builder) {
    builder.Register<NetworkStatusMonitor>(Lifetime::Singleton).As<INetworkAvailability>();
    builder.Register<NetworkStateMonitor>(Lifetime::Singleton).As<INetworkStateMonitor>();
}

}  // namespace Kavo::Core
