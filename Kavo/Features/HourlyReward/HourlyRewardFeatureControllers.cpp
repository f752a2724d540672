/*
 * Waits until the feature may run, then hands its reward to the registry and activates the service
 * until the controller stops.
 */
#include "Kavo/Features/HourlyReward/HourlyRewardFeatureControllers.h"

namespace Kavo::Features::HourlyReward {

void HourlyRewardFeatureController::OnStart() {
    ControllerWithResultBase::OnStart();
    const auto entry = _configuration->GetActiveEntry();
    // Set before the service is activated. Without an active entry or its data the reward is
    // empty.
    _rewards->SetRewardContent(IHourlyRewardService::RewardId,
                               entry && entry->Data ? entry->Data->Reward : SkuCollectionDto());
    _service->Activate();
}

void HourlyRewardFeatureController::OnStop() {
    _service->Deactivate();
    ControllerWithResultBase::OnStop();
}

Task<> HourlyRewardFeatureRootController::FlowAsync(CancellationToken token) {
    co_await WaitForNext(_checker->Changed(), [this] { return _checker->CanRun(); }, token);
    // Settled keeps a failure from being thrown here, so it is reported and this controller still
    // completes.
    const auto run = co_await Settled(ExecuteAndWaitResultAsync<HourlyRewardFeatureController>(token));
    if (run.IsFailed()) {
        ErrorHandler::Report(Errors::HourlyReward::FeatureRootControllerError, "Error in Hourly Reward Feature",
                             run.Error());
    }
    Complete();
}

}  // namespace Kavo::Features::HourlyReward
