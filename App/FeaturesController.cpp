#include "App/FeaturesController.h"

#include "Kavo/Core/Logging/AnnaloExtension.h"
#include "Kavo/Core/PointingFinger/FingerPointerService.h"

namespace App {

static const ClassLogger Log("FeaturesController");

// Laid out as FeaturesInstaller: a line that is still a comment is replaced where it stands.
void FeaturesController::OnStart() {
    ControllerWithResultBase::OnStart();

    Run<FingerPointerFeatureRootController>();

    // Run<NavButtonsFeatureController>();

    // Run<QuestFeatureController>();

    // Run<DailyRewardFeatureController>();

    // Run<HourlyRewardFeatureRootController>();

    // Run<MomentumFeatureRootController>();

    // Run<PuzzlesFeatureRootController>();

    // Run<MonetizationFeatureController>();

    // Run<LeaguesFeatureController>();

    // Last: IDevDeepLinkService::OnAppDataInitializedAsync
}

void FeaturesController::OnFeatureFailed(std::exception_ptr error) {
    AnnaloExtension::LogTaskError(Log, error);
}

}  // namespace App
