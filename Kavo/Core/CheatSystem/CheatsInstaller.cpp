/*
 * Registers what lets features offer tabs, and apart from it the panel that shows them, together
 * with simulated versions of the network and the application state.
 */
#include "Kavo/Core/CheatSystem/CheatsInstaller.h"

#include "Kavo/Core/ApplicationState/ApplicationStateMonitor.h"
#include "Kavo/Core/ApplicationState/SimulatedApplicationStateMonitor.h"
#include "Kavo/Core/CheatSystem/CheatsController.h"
#include "Kavo/Core/Network/NetworkSimulator.h"

namespace Kavo::Core {

void CheatsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<CheatsTabRegistry>(Lifetime::Singleton).As<ICheatsTabRegistry>();
    // Lets others ask for the toggle in a game without the panel, so they need no check for null.
    builder.Register<NullCheatsVisibilityToggle>(Lifetime::Singleton).As<ICheatsVisibilityToggle>();
}

void DeveloperPanelInstaller::Install(ContainerBuilder& builder) {
    builder.Register<CheatsController>(Lifetime::Singleton).As<ICheatsVisibilityToggle, IInitializable>();

    builder.Register<NetworkSimulator>(Lifetime::Singleton).As<INetworkSimulator>();
    builder.Register<SimulatedNetworkAvailability>(Lifetime::Singleton).As<INetworkAvailability>();
    builder.Register<SimulatedNetworkHttpClient>(Lifetime::Singleton).As<IHttpClient>();
    builder
        .RegisterFactory<SimulatedApplicationStateMonitor>([](Resolver& scope) {
            // Asks for the concrete class, since IApplicationStateMonitor is what this object
            // itself is registered as.
            return Make<SimulatedApplicationStateMonitor>(scope.Resolve<ApplicationStateMonitor>());
        })
        .As<IApplicationStateMonitor, IAsyncApplicationStateMonitor, IApplicationStateSimulator>();
}

}  // namespace Kavo::Core
