/*
 * Registers the attribution classes as singletons, so that the dispatcher that gets the links is
 * the same one where the handlers are registered.
 */
#include "Kavo/Core/Attribution/AppsFlyerInstaller.h"

#include "Kavo/Core/Attribution/AppsFlyerService.h"

namespace Kavo::Core {

void AppsFlyerInstaller::Install(ContainerBuilder& builder) {
    builder.Register<AppsFlyerService>(Lifetime::Singleton).As<IAppsFlyerService>();
    builder.Register<AppsFlyerIdProvider>(Lifetime::Singleton).As<IAppsFlyerIdProvider>();
    builder.Register<DeepLinkDispatcher>(Lifetime::Singleton).As<IDeepLinkService, IDeepLinkProvider>();
}

}  // namespace Kavo::Core
