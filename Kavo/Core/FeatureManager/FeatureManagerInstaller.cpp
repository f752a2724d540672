#include "Kavo/Core/FeatureManager/FeatureManagerInstaller.h"

#include "Kavo/Core/Analytics/TechAnalyticsReporters.h"
#include "Kavo/Core/FeatureManager/FeatureAvailabilityRouter.h"

namespace Kavo::Core {

// Laid out as FeaturesInstaller: a line that is still a comment is replaced where it stands.
void FeatureManagerInstaller::Install(ContainerBuilder& builder) {
    // RegisterApiClient<FeatureGatewayServiceClient, IFeatureGatewayServiceClient>(builder);

    // RegisterApiClient<FeatureAvailabilityApiClient, IFeatureAvailabilityApiClient>(builder);

    // builder.Register<FeatureAvailabilityStore>(…).As<IFeatureAvailabilityStore>();

    builder.Register<FeatureAvailabilityRouter>(Lifetime::Singleton).As<IFeatureAvailabilityService>();

    // builder.Register<FeatureSyncScheduler>(…).As<IFeatureSyncScheduler, IFeatureRefreshRequester>();

    // builder.Register<FeatureLifetimeTracker>(…).As<IInitializable>();

    // builder.Register<FeatureCountdownTimers>(…).As<IInitializable>();

    // builder.Register<RemoteFeatureStates>(…);

    // builder.Register<FeaturesManager>(…).As<IFeaturesManager>();

    builder.Register<FeatureStateTechAnalyticsReporter>(Lifetime::Singleton).As<IFeatureStateTechAnalyticsReporter>();

    // builder.Register<FeatureCooldownStateService>(…).As<IFeatureCooldownStateService>();

    // builder.Register<FeatureEligibilityService>(…).As<IFeatureEligibilityService>();

    // builder.Register<FeatureOverlay>(…).As<IFeatureOverlay>();
}

}  // namespace Kavo::Core
