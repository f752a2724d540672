/*
 * Pays rewards item by item through the balance service, in a transaction named after the action
 * of the current balance context. Claims by id look the reward up first, so an unknown id throws
 * before a transaction begins.
 */
#include "Kavo/Features/SkuSystem/RewardClaimService.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::SkuSystem {

static const ClassLogger Log("RewardClaimService");

void RewardClaimService::Claim(const std::string& rewardId) {
    Claim(_rewards->GetRewardContent(rewardId));
}

void RewardClaimService::ClaimAsPending(const std::string& rewardId) {
    // Read once, so that the pending amounts and the paid ones come from the same content.
    const auto reward = _rewards->GetRewardContent(rewardId);
    auto transaction = BeginTransaction();
    // Runs before the balances raise their changes, so that their counters don't jump.
    _storage->RunAfterCommit([pending = _pending, rewardId, reward] { pending->Add(rewardId, reward); });
    Claim(reward);
    transaction.Commit();
}

Transaction RewardClaimService::BeginTransaction() {
    const auto scope = _context->TryGetCurrent();
    return _storage->BeginTransaction(scope ? scope->Action : "");
}

void RewardClaimService::Claim(const SkuCollectionDto& reward) {
    auto transaction = BeginTransaction();
    for (const auto& sku : reward.Skus) {
        // Increase() throws for an item without an owner before it opens its own transaction, so
        // catching the error here leaves this one intact.
        try {
            const auto skuId = SkuExtensions::GetSkuId(sku);
            if (const auto amount = SkuExtensions::GetAmount(sku); amount > 0) {
                _balances->Increase(skuId, amount);
                Log->Info(Text::Format("Reward claimed: RewardId={0}, RewardType={1}, Amount={2}",
                                       reward.RewardId.value_or(""), skuId, amount));
            }
        } catch (...) {
            Log->Error("Failed to claim reward", std::current_exception());
        }
    }
    transaction.Commit();
}

}  // namespace Kavo::Features::SkuSystem
