#include "App/FeaturesController.h"

#include "Kavo/Core/PointingFinger/FingerPointerService.h"
#include "Kavo/Core/Presentation/NavButtons/NavButtonsService.h"
#include "Kavo/Features/Monetization/MonetizationControllers.h"
#include "Kavo/Features/Store/Service/StorePrices.h"

namespace App {

static const ClassLogger Log("FeaturesController");

template <class TController>
void FeaturesController::Run() {
    Forget(ExecuteAndWaitResultAsync<TController>(LifetimeToken()), Log, LifetimeToken());
}

// Laid out as FeaturesInstaller: a line that is still a comment is replaced where it stands.
void FeaturesController::OnStart() {
    ControllerWithResultBase::OnStart();

    Run<FingerPointerFeatureRootController>();

    Run<NavButtonsFeatureController>();

    // Run<QuestFeatureController>();

    // Run<DailyRewardFeatureController>();

    // Run<HourlyRewardFeatureRootController>();

    // Run<MomentumFeatureRootController>();

    // Run<PuzzlesFeatureRootController>();

    Run<Kavo::Features::Monetization::MonetizationFeatureController>();

    Run<Kavo::Features::Store::StorePricePrewarmer>();

    // Run<LeaguesFeatureController>();

    // Last: IDevDeepLinkService::OnAppDataInitializedAsync
}

}  // namespace App
