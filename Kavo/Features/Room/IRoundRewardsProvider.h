#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"
#include "Kavo/Core/SkuSystem/SkuId.h"

namespace Kavo::Features::Room {

// Of a feature that adds to what a round brings, as the leagues do. All that are registered are asked when it is paid;
// one that throws adds nothing.
class IRoundRewardsProvider {
public:
    virtual ~IRoundRewardsProvider() = default;
    virtual std::vector<SkuItemDataModel> GetRewards() = 0;
    // Take the place of those that the mode has.
    virtual OrderedMap<SkuId, int> GetMultipliers(int roundModeId) = 0;
};

}  // namespace Kavo::Features::Room
