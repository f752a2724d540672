/*
 * Registers the parts of the daily reward with the container. All are singletons, because the
 * service, the tracker and the cheat have to see the same retired events, and the service
 * remembers failed runs only in its own memory.
 */
#include "Kavo/Features/DailyReward/DailyRewardInstaller.h"

#include "Kavo/Features/DailyReward/DailyRewardLocalNotificationHandler.h"

namespace Kavo::Features::DailyReward {

void DailyRewardInstaller::Install(ContainerBuilder& builder) {
    builder.Register<DailyRewardFeatureConfiguration>(Lifetime::Singleton).As<IFeatureConfiguration>();
    builder.Register<DailyRewardFeatureState>(Lifetime::Singleton).As<IFeatureState>();
    builder.Register<DailyRewardEligibilityTracker>(Lifetime::Singleton);
    builder.Register<DailyRewardService>(Lifetime::Singleton).As<IDailyRewardService>();
    builder.Register<DailyRewardLocalNotificationHandler>(Lifetime::Singleton).As<IInitializable>();
}

}  // namespace Kavo::Features::DailyReward
