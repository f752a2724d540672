/*
 * Registers the pieces that fetch the features' availability and state, apply and store them, and
 * serve the cheats tab, all as singletons. The objects therefore share one availability store, one
 * set of configurations' hashes and one scheduler within the scope. They meet through their
 * constructors: FeatureSync, for example, receives the gateway client, availability store,
 * processor and analytics reporter that are bound here.
 */
#include "Kavo/Core/FeatureManager/FeatureManagerInstaller.h"

#include "Kavo/Core/FeatureManager/Api/FeatureApiClients.h"
#include "Kavo/Core/FeatureManager/Cheats/FeatureManagerCheatsTabHandler.h"
#include "Kavo/Core/FeatureManager/FeatureAvailabilityRouter.h"
#include "Kavo/Core/FeatureManager/FeatureAvailabilityStore.h"
#include "Kavo/Core/FeatureManager/FeatureEligibilityService.h"
#include "Kavo/Core/FeatureManager/FeaturesManager.h"

namespace Kavo::Core {

void FeatureManagerInstaller::Install(ContainerBuilder& builder) {
    builder.Register<FeatureGatewayServiceClient>(Lifetime::Singleton).As<IFeatureGatewayServiceClient>();

    builder.Register<FeatureAvailabilityApiClient>(Lifetime::Singleton).As<IFeatureAvailabilityApiClient>();

    builder.Register<FeatureAvailabilityStore>(Lifetime::Singleton).As<IFeatureAvailabilityStore>();

    builder.Register<FeatureAvailabilityRouter>(Lifetime::Singleton).As<IFeatureAvailabilityService>();

    // One object answers to both interfaces, so a refresh that FeatureLifetimeTracker asks for
    // when an event ends arrives at the very scheduler that others use as IFeatureSyncScheduler.
    builder.Register<FeatureSyncScheduler>(Lifetime::Singleton).As<IFeatureSyncScheduler, IFeatureRefreshRequester>();

    builder.Register<FeatureLifetimeTracker>(Lifetime::Singleton);

    builder.Register<RemoteFeatureStates>(Lifetime::Singleton);

    // Bound without an interface, as FeatureSync's constructor asks for the store and the
    // processor by their classes.
    builder.Register<FeatureConfigurationStore>(Lifetime::Singleton);
    builder.Register<FeatureRuns>(Lifetime::Singleton);
    builder.Register<FeatureSyncProcessor>(Lifetime::Singleton);
    builder.Register<FeatureSync>(Lifetime::Singleton);
    builder.Register<FeaturesManager>(Lifetime::Singleton).As<IFeaturesManager>();

    builder.Register<FeatureStateTechAnalyticsReporter>(Lifetime::Singleton).As<IFeatureStateTechAnalyticsReporter>();

    builder.Register<FeatureEligibilityService>(Lifetime::Singleton).As<IFeatureEligibilityService>();

    builder.Register<FeatureOverlay>(Lifetime::Singleton).As<IFeatureOverlay>();
    builder.Register<FeatureOverlayCheatRegistry>(Lifetime::Singleton);
    RegisterCheatsTab<FeatureManagerCheatsTabHandler>(builder);
}

}  // namespace Kavo::Core
