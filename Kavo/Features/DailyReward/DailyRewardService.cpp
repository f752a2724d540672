/*
 * Pays the active event's reward once and works out when to expect the next. Claim() retires the
 * event and claims the reward as pending inside one StoreOrRevert, so that a failure leaves
 * neither. Changes of the configuration or the state recompute the time, which the notification
 * handler follows.
 */
#include "Kavo/Features/DailyReward/DailyRewardService.h"

#include "Kavo/Core/FeatureManager/StoreOrRevert.h"
#include "Kavo/Core/TimerService/ServerTime.h"

namespace Kavo::Features::DailyReward {

void DailyRewardService::Created() {
    _subscriptions.push_back(_configuration->Changed().Subscribe(this, &DailyRewardService::UpdateNextAvailableTime));
    _subscriptions.push_back(_state->Changed().Subscribe(this, &DailyRewardService::UpdateNextAvailableTime));
    UpdateNextAvailableTime();
}

bool DailyRewardService::Claim() {
    const auto entry = _configuration->GetActiveEntry();
    if (!entry || !entry->Data || _state->IsRetired(entry->EventId)) {
        return false;
    }
    // The run is part of the key, as in "monday/2", so a failure of run 1 doesn't block run 2.
    const auto run = entry->EventId + "/" + entry->RunId.value_or("");
    // Entered before the attempt and erased only after success: if storing throws, the entry stays
    // and later calls return false.
    if (!_failedRuns.insert(run).second) {
        return false;
    }
    _rewards->SetRewardContent(RewardId, {entry->Data->Rewards, RewardId});
    StoreOrRevert(*_storage, *_state, [&] {
        _state->AddRetired(entry->EventId);
        auto context =
            _balanceContext->CreateContext("Daily Rewards", SkuSystem::BalanceMovementConsts::ActionClaimRewards,
                                           SkuSystem::BalanceMovementConsts::SourceIdTbd);
        _rewardClaim->ClaimAsPending(RewardId);
    });
    _failedRuns.erase(run);
    return true;
}

void DailyRewardService::UpdateNextAvailableTime() {
    constexpr std::int64_t day = 24 * 60 * 60;
    std::int64_t next = 0;
    for (const auto& entry : _configuration->GetEntries()) {
        if (!_state->IsRetired(entry->EventId) || entry->IsExpired()) {
            continue;
        }
        const auto start = entry->StartTimeSec.value_or(0);
        const auto end = entry->EndTimeSec.value_or(0);
        // Without an end, an event counts as lasting a day from its start; with neither, it adds
        // nothing. The latest time wins: 500 and 900 give 900.
        next = std::max(next, end > 0 ? end : start > 0 ? start + day : 0);
    }
    _nextAvailableTime.SetValue(next < 1 ? SmallestTime : ServerTime::FromUnixSeconds(next));
}

}  // namespace Kavo::Features::DailyReward
