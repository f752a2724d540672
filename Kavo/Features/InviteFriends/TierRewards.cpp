/*
 * Keeps a stored list of rewards still owed and pays them out. Add appends an entry, TryPay claims
 * one and removes it, and ProcessAsync pays what is left when the queue calls it. Each operation
 * reads the storage anew, so an entry in it is what marks a reward as unpaid.
 */
#include "Kavo/Features/InviteFriends/TierRewards.h"

namespace Kavo::Features::InviteFriends {

namespace Movement = SkuSystem::BalanceMovementConsts;

static const ClassLogger Log("TierRewards");

std::vector<TierRewards::Earned> TierRewards::Read() const {
    try {
        return _storage->TryGet<std::vector<Earned>>(StorageKey).value_or(std::vector<Earned>());
    } catch (const JsonError&) {
        Log->Error("Earned rewards can't be read", std::current_exception());
        return {};
    }
}

void TierRewards::Add(std::int32_t tierIndex, const std::vector<SkuItemDataModel>& skus) {
    // A tier without rewards leaves no entry, so TryPay later returns false for it.
    if (!skus.empty()) {
        auto earned = Read();
        earned.push_back({tierIndex, skus});
        _storage->Set(StorageKey, earned);
    }
}

bool TierRewards::TryPay(std::int32_t tierIndex, bool isPending) {
    auto earned = Read();
    const auto found = std::ranges::find(earned, tierIndex, &Earned::TierIndex);
    if (found == earned.end()) {
        return false;
    }
    const auto rewardId = InviteFriendsRewardIds::GetTierRewardId(tierIndex);
    auto transaction = _storage->BeginTransaction(Movement::ActionMilestoneComplete);
    {
        // The context matters by its lifetime: the claim runs while it exists, and the block ends
        // it before the list is written.
        const auto context = _balanceContext->CreateContext("InviteFriends", Movement::ActionMilestoneComplete,
                                                            Movement::SourceIdTbd, tierIndex);
        _rewards->SetRewardContent(rewardId, {.Skus = found->Skus});
        if (isPending) {
            _rewardClaim->ClaimAsPending(rewardId);
        } else {
            _rewardClaim->Claim(rewardId);
        }
    }
    earned.erase(found);
    if (earned.empty()) {
        _storage->Delete(StorageKey);
    } else {
        _storage->Set(StorageKey, earned);
    }
    // The claim and the shorter list are committed together. If the claim throws, this line isn't
    // reached and the entry isn't removed, so the reward can be tried again.
    transaction.Commit();
    return true;
}

Task<> TierRewards::ProcessAsync(CancellationToken) {
    // The loop runs over its own copy of the list, so TryPay may rewrite the stored one meanwhile.
    for (const auto& earned : Read()) {
        try {
            TryPay(earned.TierIndex, false);
        } catch (...) {
            // The next lobby pays the reward. The present one goes on with what else it has to show.
            Log->Error("An earned reward can't be paid yet", std::current_exception());
        }
    }
    return ReadyTask();
}

}  // namespace Kavo::Features::InviteFriends
