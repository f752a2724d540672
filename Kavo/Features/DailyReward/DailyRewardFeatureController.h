#pragma once

#include "Kavo/Features/DailyReward/DailyRewardService.h"
#include "Kavo/Features/RewardClaimPopup/RewardClaimPendingRequests.h"

namespace Kavo::Features::DailyReward {

// Pays the reward as soon as the player may have it, and leaves it to the lobby to hand it over.
class DailyRewardFeatureController final : public ControllerWithResultBase<> {
public:
    DailyRewardFeatureController(Ref<IDailyRewardService> service, Ref<DailyRewardEligibilityTracker> tracker,
                                 Ref<RewardClaimPopup::IRewardClaimPendingRequests> claimRequests)
        : _service(std::move(service)), _tracker(std::move(tracker)), _claimRequests(std::move(claimRequests)) {}

private:
    void OnStart() override;
    void Evaluate();

    Ref<IDailyRewardService> _service;
    Ref<DailyRewardEligibilityTracker> _tracker;
    Ref<RewardClaimPopup::IRewardClaimPendingRequests> _claimRequests;
};

}  // namespace Kavo::Features::DailyReward
