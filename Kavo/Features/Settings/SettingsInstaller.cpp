/*
 * Registers the support and account-deletion services as singletons, each along with its
 * configuration. A configuration is known both by its own type, by which SupportService asks for
 * it, and as IFeatureConfiguration, the interface shared by both.
 */
#include "Kavo/Features/Settings/SettingsInstaller.h"

#include "Kavo/Features/Settings/DeleteAccountService.h"
#include "Kavo/Features/Settings/SupportService.h"

namespace Kavo::Features::Settings {

void SettingsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<SupportFeatureConfiguration>(Lifetime::Singleton)
        .As<SupportFeatureConfiguration, IFeatureConfiguration>();
    builder.Register<SupportService>(Lifetime::Singleton).As<ISupportService>();
    builder.Register<DeleteAccountFeatureConfiguration>(Lifetime::Singleton)
        .As<DeleteAccountFeatureConfiguration, IFeatureConfiguration>();
    builder.Register<DeleteAccountService>(Lifetime::Singleton).As<IDeleteAccountService>();
}

}  // namespace Kavo::Features::Settings
