#include "Kavo/Features/HourlyReward/HourlyRewardService.h"

#include "Kavo/Core/FeatureManager/StoreOrRevert.h"

namespace Kavo::Features::HourlyReward {

void HourlyRewardService::Activate() {
    if (const auto entry = _configuration->GetActiveEntry(); !entry || !entry->Data) {
        _configuration->ApplyLocal({});
    }
    const int interval = _configuration->GetActiveEntry()->Data->SecondsInterval;
    // With no interval, the reward could be claimed without end.
    _interval = Seconds(interval < 1 ? HourlyRewardConfigDto::DefaultSecondsInterval : interval);
    PublishClaimTime();
    _isAvailable.SetValue(true);
    _stateChanged = _state->Changed().Subscribe(this, &HourlyRewardService::PublishClaimTime);
}

void HourlyRewardService::Deactivate() {
    _stateChanged.Reset();
    _isAvailable.SetValue(false);
}

// If the device's clock was ahead at the last claim, the interval counts from now, not from the time of that claim.
void HourlyRewardService::PublishClaimTime() {
    _nextClaimTime.SetValue(std::min(LastClaimTime(), _clock->UtcNow()) + _interval);
}

void HourlyRewardService::Claim() {
    if (!_isAvailable.Value()) {
        throw InvalidOperationError("Hourly reward feature is not active");
    }
    const auto now = _clock->UtcNow();
    // The reward can be claimed a second early, because countdowns show whole seconds.
    if (_nextClaimTime.Value() - Seconds(1) > now) {
        if (LastClaimTime() > now) {
            PublishClaimTime();
        }
        throw InvalidOperationError("Hourly reward is not available yet");
    }
    StoreOrRevert(*_storage, *_state, [&] {
        auto context =
            _balanceContext->CreateContext("Hourly Rewards", SkuSystem::BalanceMovementConsts::ActionClaimRewards,
                                           SkuSystem::BalanceMovementConsts::SourceIdTbd);
        _rewardClaim->ClaimAsPending(RewardId);
        _state->Data()->LastClaimTime = now;
        _state->Save();
    });
    PublishClaimTime();
}

void HourlyRewardService::ResetClaimTime() {
    _state->RunningData()->LastClaimTime = SmallestTime;
    _state->Save();
    PublishClaimTime();
}

}  // namespace Kavo::Features::HourlyReward
