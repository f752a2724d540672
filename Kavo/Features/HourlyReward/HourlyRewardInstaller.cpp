/*
 * Registers the parts of the hourly reward with the container. The configuration, state, run
 * checker and service are singletons, so whatever uses them shares the same data and events.
 */
#include "Kavo/Features/HourlyReward/HourlyRewardInstaller.h"

#include "Kavo/Features/HourlyReward/Cheats/HourlyRewardCheatsTabHandler.h"
#include "Kavo/Features/HourlyReward/HourlyRewardLocalNotificationHandler.h"
#include "Kavo/Features/HourlyReward/Widget/HourlyRewardWidgetController.h"

namespace Kavo::Features::HourlyReward {

void HourlyRewardInstaller::Install(ContainerBuilder& builder) {
    builder.Register<HourlyRewardFeatureConfiguration>(Lifetime::Singleton).As<IFeatureConfiguration>();
    builder.Register<HourlyRewardFeatureState>(Lifetime::Singleton).As<IFeatureState>();
    builder.Register<HourlyRewardFeatureRunChecker>(Lifetime::Singleton);
    builder.Register<HourlyRewardService>(Lifetime::Singleton).As<IHourlyRewardService>();
    RegisterViewController<HourlyRewardWidgetController, HourlyRewardWidgetView>(builder);
    // Registered as IInitializable, as it works in the background and not on request like the
    // service.
    builder.Register<HourlyRewardLocalNotificationHandler>(Lifetime::Singleton).As<IInitializable>();
    RegisterCheatsTab<HourlyRewardCheatsTabHandler>(builder);
}

}  // namespace Kavo::Features::HourlyReward
