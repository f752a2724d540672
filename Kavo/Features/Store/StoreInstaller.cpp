/*
 * Registers the store's configuration, state, service and price formatter as singletons. The
 * service is registered under two interfaces, so that a recovered purchase is counted by the same
 * object that the views ask.
 */
#include "Kavo/Features/Store/StoreInstaller.h"

#include "Kavo/Features/Store/Service/StorePrices.h"
#include "Kavo/Features/Store/Service/StoreService.h"

namespace Kavo::Features::Store {

void StoreInstaller::Install(ContainerBuilder& builder) {
    builder.Register<StoreFeatureConfiguration>(Lifetime::Singleton)
        .As<StoreFeatureConfiguration, IFeatureConfiguration>();
    builder.Register<StoreFeatureState>(Lifetime::Singleton).As<StoreFeatureState, IFeatureState>();
    builder.Register<StoreService>(Lifetime::Singleton).As<IStoreService, Payments::IRecoveredPurchaseObserver>();
    builder.Register<StorePriceFormatter>(Lifetime::Singleton).As<IStorePriceFormatter>();
}

}  // namespace Kavo::Features::Store
