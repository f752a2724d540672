#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuCollectionDto.h"
#include "Kavo/Features/Momentum/MomentumFeature.h"

namespace Kavo::Features::Momentum {

// As the game sees a tier of the configuration.
struct MomentumTier {
    std::string TierId;
    std::optional<std::string> MilestoneId;
    // The tokens that fill it; below 1 it can't be filled.
    int Capacity = 0;
    std::vector<SkuItemDataModel> Rewards;
};

namespace MomentumConverter {

// Of the active event; empty without one.
std::vector<MomentumTier> GetTiers(const MomentumFeatureConfiguration& configuration);
std::vector<MomentumTier> ToTiers(const OvraClientConfigurationDataModel& data);
MomentumTier ToTier(const OvraTierDataModel& tier);
int GetCapacity(const OvraTierDataModel& tier);
SkuCollectionDto ToRewardCollection(const std::vector<MomentumTier>& tiers, int tierIndex);

}  // namespace MomentumConverter

namespace MomentumRewardIds {

// "Tier0Reward": of the rewards registry, of what is pending, and of the popup that hands it over.
std::string GetTierRewardId(int tierIndex);

}  // namespace MomentumRewardIds

}  // namespace Kavo::Features::Momentum
