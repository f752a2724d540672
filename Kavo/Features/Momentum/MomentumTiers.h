#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuCollectionDto.h"
#include "Kavo/Features/Momentum/MomentumFeature.h"

namespace Kavo::Features::Momentum {

// A tier of the server's configuration, as the game uses it.
struct MomentumTier {
    std::string TierId;
    std::optional<std::string> MilestoneId;
    // The tokens that fill the tier; a tier with less than 1 can't be filled.
    int Capacity = 0;
    std::vector<SkuItemDataModel> Rewards;
};

namespace MomentumConverter {

// The tiers of the active event; empty without one.
std::vector<MomentumTier> GetTiers(const MomentumFeatureConfiguration& configuration);
std::vector<MomentumTier> ToTiers(const OvraClientConfigurationDataModel& data);
MomentumTier ToTier(const OvraTierDataModel& tier);
int GetCapacity(const OvraTierDataModel& tier);
SkuCollectionDto ToRewardCollection(const std::vector<MomentumTier>& tiers, int tierIndex);

}  // namespace MomentumConverter

namespace MomentumRewardIds {

// "Tier0Reward" for the first tier. The rewards registry, the pending balances and the popup that hands the reward over
// know it by this id.
std::string GetTierRewardId(int tierIndex);

}  // namespace MomentumRewardIds

}  // namespace Kavo::Features::Momentum
