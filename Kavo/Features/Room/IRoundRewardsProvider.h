#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"
#include "Kavo/Core/SkuSystem/SkuId.h"

namespace Kavo::Features::Room {

// Lets a feature add to what a round brings, as the leagues do. When a round is paid, all registered providers are
// asked; one that throws adds nothing.
class IRoundRewardsProvider {
public:
    virtual ~IRoundRewardsProvider() = default;
    virtual std::vector<SkuItemDataModel> GetRewards() = 0;
    // These multipliers take the place of the mode's.
    virtual OrderedMap<SkuId, int> GetMultipliers(int roundModeId) = 0;
};

}  // namespace Kavo::Features::Room
