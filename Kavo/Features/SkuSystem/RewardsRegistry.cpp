/*
 * Keeps rewards as they were set, and normalizes a copy at each read. An item that has lost its
 * owner since then thus becomes a coin without the reward being set again.
 */
#include "Kavo/Features/SkuSystem/RewardsRegistry.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::SkuSystem {

void RewardsRegistry::SetRewardContent(const std::string& rewardId, SkuCollectionDto skus) {
    // A reward set again under the same id replaces the earlier one.
    _rewards.insert_or_assign(rewardId, std::move(skus));
}

SkuCollectionDto RewardsRegistry::GetRewardContent(const std::string& rewardId) const {
    const auto reward = _rewards.find(rewardId);
    if (reward == _rewards.end()) {
        throw ArgumentError("rewardId", "Reward with id " + rewardId + " not found in registry.");
    }
    return Normalize(reward->second);
}

SkuCollectionDto RewardsRegistry::Normalize(const SkuCollectionDto& rewards) const {
    OrderedMap<SkuId, int> amounts;
    // An item without an owner gives one coin, whatever its amount: 5 coins, 3 such tokens and 2
    // more coins make 8 coins.
    for (const auto& sku : rewards.Skus) {
        const auto skuId = SkuExtensions::GetSkuId(sku);
        if (_registry->IsRegistered(skuId)) {
            amounts[skuId] = SkuExtensions::Sum(amounts[skuId], SkuExtensions::GetAmount(sku));
        } else {
            // The player gets a coin for an item whose event is over.
            amounts[SkuId::Coins] = SkuExtensions::Sum(amounts[SkuId::Coins], 1);
            ErrorHandler::Report(Errors::SkuSystem::RewardInactiveFallbackWarning,
                                 Text::Format("{0} : {1} is not active - fallback to Coins: {2}",
                                              rewards.RewardId.value_or(""), skuId, 1));
        }
    }
    auto normalized = SkuExtensions::ToCollection(amounts, "");
    // Copied from the source, so that a reward without an id stays without one.
    normalized.RewardId = rewards.RewardId;
    return normalized;
}

}  // namespace Kavo::Features::SkuSystem
