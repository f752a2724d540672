#include "Kavo/Features/SkuSystem/RewardClaimService.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::SkuSystem {

static const ClassLogger Log("RewardClaimService");

void RewardClaimService::Claim(const std::string& rewardId) {
    Claim(_rewards->GetRewardContent(rewardId));
}

void RewardClaimService::Claim(const SkuCollectionDto& reward) {
    const auto scope = _context->TryGetCurrent();
    auto transaction = _storage->BeginTransaction(scope ? scope->Action : "");
    for (const auto& sku : reward.Skus) {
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
