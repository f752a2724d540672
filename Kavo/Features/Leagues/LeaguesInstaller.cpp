/*
 * Registers the parts of the leagues with the container, and starts and stops the service together
 * with the feature's controller.
 */
#include "Kavo/Features/Leagues/LeaguesInstaller.h"

#include "Kavo/Features/Leagues/Cheats/LeaguesCheatsTabHandler.h"

namespace Kavo::Features::Leagues {

void LeaguesFeatureController::OnStart() {
    ControllerWithResultBase::OnStart();
    // Registered before the service is activated, which can set a score in these tokens from then
    // on.
    AddDisposable(_skus->RegisterSku(SkuId::LeaguesToken, LeaguesFeatureConfiguration::ConfigKey));
    _service->Activate();
}

void LeaguesFeatureController::OnStop() {
    // Goes in the reverse order of the start: the service lets go of its subscriptions before the
    // base class stops.
    _service->Deactivate();
    ControllerWithResultBase::OnStop();
}

void LeaguesInstaller::Install(ContainerBuilder& builder) {
    builder.Register<LeaguesFeatureConfiguration>(Lifetime::Singleton).As<IFeatureConfiguration>();
    RegisterRemoteFeatureState<LeaguesState>(builder);
    builder.Register<LeaguesLocalState>(Lifetime::Singleton).As<IFeatureState>();
    builder.Register<LeaguesEligibilityTracker>(Lifetime::Singleton);
    builder.Register<RemoteLeaguesStateSource>(Lifetime::Singleton).As<ILeaguesStateSource>();
    builder.Register<LeaguesService>(Lifetime::Singleton).As<ILeaguesService>();
    builder.Register<LeaguesRoundSimulator>(Lifetime::Singleton);
    builder.Register<LeaguesMockSourceHolder>(Lifetime::Singleton);
    RegisterCheatsTab<LeaguesCheatsTabHandler>(builder);
    // One shared instance matters here, because the score that the service sets is kept in the
    // object's fields until the round's results ask for it.
    builder.Register<LeaguesRoundRewardsProvider>(Lifetime::Singleton).As<Room::IRoundRewardsProvider>();
}

}  // namespace Kavo::Features::Leagues
