/*
 * Puts a prepared configuration in place of the feature's own and undoes what follows from it. The
 * scenario takes its data from a file and works with the same state object that the reset action
 * clears. When the overlay changes, only its removal needs work here: the request and the pending
 * balance are looked up by the reward id under which the service claims.
 */
#pragma once

#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlayCheat.h"
#include "Kavo/Features/DailyReward/DailyRewardService.h"
#include "Kavo/Features/RewardClaimPopup/RewardClaimPendingRequests.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"

namespace Kavo::Features::DailyReward {

class DailyRewardOverlayCheat final : public FeatureOverlayCheat<DailyRewardConfiguration> {
public:
    DailyRewardOverlayCheat(Ref<DailyRewardFeatureConfiguration> configuration, Ref<DailyRewardFeatureState> state,
                            Ref<RewardClaimPopup::IRewardClaimPendingRequests> claimRequests,
                            Ref<SkuSystem::IPendingBalanceService> pendingBalance, Ref<IFeatureOverlay> overlay)
        : FeatureOverlayCheat(std::move(configuration), std::move(overlay)),
          _state(std::move(state)),
          _claimRequests(std::move(claimRequests)),
          _pendingBalance(std::move(pendingBalance)) {}

    std::string Title() const override { return "Daily Reward"; }

private:
    std::vector<Builder> CreateScenarios() override {
        return {Launch("Active 24h").WithDataFromFile("Configs/DailyReward/active").WithMinLevel(6).WithState(_state)};
    }
    std::vector<FeatureOverlayAction> CreateActions() override {
        // The lambda holds its own reference to the state. Once the retired events are forgotten,
        // Claim() no longer turns the active event away as paid.
        return {{"Reset claim", [state = _state] { state->ClearRetired(); }}};
    }
    // When the scenario ends, the lobby no longer hands over its reward. The player keeps the reward, and his counters
    // show it at once.
    void OnOverlayChanged(const Scenario& applied) override {
        // A scenario that converts to false means that none is applied any more.
        if (!applied) {
            _claimRequests->Remove(IDailyRewardService::RewardId);
            _pendingBalance->ConfirmAll(IDailyRewardService::RewardId);
        }
    }

    Ref<DailyRewardFeatureState> _state;
    Ref<RewardClaimPopup::IRewardClaimPendingRequests> _claimRequests;
    Ref<SkuSystem::IPendingBalanceService> _pendingBalance;
};

}  // namespace Kavo::Features::DailyReward
