#include "Kavo/Features/DailyReward/DailyRewardFeatureController.h"

namespace Kavo::Features::DailyReward {

void DailyRewardFeatureController::OnStart() {
    ControllerWithResultBase::OnStart();
    UntilStopped(_tracker->Changed().Subscribe(this, &DailyRewardFeatureController::Evaluate));
    // If this reward can't be paid, the controller has to go on, or the player would miss the later ones.
    RunReporting([this] { Evaluate(); });
}

void DailyRewardFeatureController::Evaluate() {
    if (_tracker->CanRun() && _service->Claim()) {
        _claimRequests->Enqueue({IDailyRewardService::RewardId, {"DailyReward", "daily-reward.title"}});
    }
}

}  // namespace Kavo::Features::DailyReward
