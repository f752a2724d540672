/*
 * Starts the root controllers of the features once the app scope runs, and then tells the deep
 * links that the app's data is ready. The finger pointer and the navigation buttons run in any
 * case, the others only with a server configuration. Nothing here waits for a feature to finish.
 */
#include "App/FeaturesController.h"

#include "Kavo/Core/PointingFinger/FingerPointerService.h"
#include "Kavo/Core/Presentation/NavButtons/NavButtonsService.h"
#include "Kavo/Features/DailyReward/DailyRewardFeatureController.h"
#include "Kavo/Features/HourlyReward/HourlyRewardFeatureControllers.h"
#include "Kavo/Features/Leagues/LeaguesInstaller.h"
#include "Kavo/Features/Momentum/MomentumFeatureControllers.h"
#include "Kavo/Features/Monetization/MonetizationControllers.h"
#include "Kavo/Features/Puzzles/PuzzlesFeatureControllers.h"
#include "Kavo/Features/Quest/QuestFeatureController.h"
#include "Kavo/Features/Store/Service/StorePrices.h"

namespace App {

using namespace Kavo::Features;

static const ClassLogger Log("FeaturesController");

template <class TController>
void FeaturesController::Run() {
    // The controller runs until the lifetime token ends it. Forget lets it go on unawaited and
    // gets the logger for its errors, so one failure does not keep RunFeatures from starting the
    // next.
    Forget(ExecuteAndWaitResultAsync<TController>(LifetimeToken()), Log, LifetimeToken());
}

void FeaturesController::OnStart() {
    ControllerWithResultBase::OnStart();
    RunFeatures();
    // Comes after RunFeatures, so the features have been started before a link is handled.
    Forget(_links->OnAppDataInitializedAsync(LifetimeToken()), Log, LifetimeToken());
}

// The order and the empty lines are as in FeaturesInstaller.
void FeaturesController::RunFeatures() {
    Run<FingerPointerFeatureRootController>();

    Run<NavButtonsFeatureController>();

    // The server decides whether the other features run. Scenes for developers have no server.
    if (!_server) {
        return;
    }

    Run<Quest::QuestFeatureController>();

    Run<DailyReward::DailyRewardFeatureController>();

    Run<HourlyReward::HourlyRewardFeatureRootController>();

    Run<Momentum::MomentumFeatureRootController>();

    Run<Puzzles::PuzzlesFeatureRootController>();

    Run<Kavo::Features::Monetization::MonetizationFeatureController>();

    Run<Kavo::Features::Store::StorePricePrewarmer>();

    Run<Leagues::LeaguesFeatureController>();
}

}  // namespace App
