/*
 * Maps ids to rewards, and asks the SKU registry at each read which of their items have an owner.
 */
#pragma once

#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"
#include "Kavo/Features/SkuSystem/SkuRegistry.h"

namespace Kavo::Features::SkuSystem {

class RewardsRegistry final : public Object, public IRewardsRegistry {
public:
    explicit RewardsRegistry(Ref<SkuRegistry> registry) : _registry(std::move(registry)) {}

    void SetRewardContent(const std::string& rewardId, SkuCollectionDto skus) override;
    SkuCollectionDto GetRewardContent(const std::string& rewardId) const override;
    SkuCollectionDto Normalize(const SkuCollectionDto& rewards) const override;

private:
    Ref<SkuRegistry> _registry;
    // Not normalized, because owners may come and go between setting and reading.
    std::map<std::string, SkuCollectionDto> _rewards;
};

}  // namespace Kavo::Features::SkuSystem
