/*
 * Registers what all nav buttons share, each as a singleton, and the controller for the panel's
 * view. Features add their own buttons to the registry later.
 */
#include "Kavo/Core/Presentation/NavButtons/NavButtonsSystemInstaller.h"

#include "Kavo/Core/Presentation/NavButtons/NavButtonProviders.h"
#include "Kavo/Core/Presentation/NavButtons/NavButtonsPanelHost.h"

namespace Kavo::Core {

void NavButtonsSystemInstaller::Install(ContainerBuilder& builder) const {
    RegisterViewController<NavButtonsPanelController, NavButtonsPanelWidgetView>(builder);
    // Registered under its own class too, because the service and the panel host ask for that.
    builder.Register<NavButtonsFeatureConfiguration>(Lifetime::Singleton)
        .As<IFeatureConfiguration, NavButtonsFeatureConfiguration>();
    builder.Register<NavButtonsFeatureState>(Lifetime::Singleton).As<IFeatureState, NavButtonsFeatureState>();
    builder.Register<NavButtonsRegistry>(Lifetime::Singleton);
    // This and the next one stand in for features that register no timer or progress of their own.
    builder.Register<NavButtonNoTimerProvider>(Lifetime::Singleton).As<INavButtonTimerProvider>();
    builder.Register<NavButtonNoProgressProvider>(Lifetime::Singleton).As<INavButtonProgressProvider>();
    builder.Register<NavButtonsService>(Lifetime::Singleton).As<INavButtonsService>();
    builder.Register<NavButtonsPanelHost>(Lifetime::Singleton).As<INavButtonsPanelHost>();
}

}  // namespace Kavo::Core
