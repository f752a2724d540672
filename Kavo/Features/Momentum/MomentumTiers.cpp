/*
 * Turns the tiers of the server's configuration into those that the game uses, in the same order.
 * A tier's index in that order also makes the id of its reward, so moving a tier changes the id.
 */
#include "Kavo/Features/Momentum/MomentumTiers.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::Momentum {

namespace MomentumConverter {

std::vector<MomentumTier> GetTiers(const MomentumFeatureConfiguration& configuration) {
    const auto entry = configuration.GetActiveEntry();
    return entry && entry->Data ? ToTiers(*entry->Data) : std::vector<MomentumTier>();
}

std::vector<MomentumTier> ToTiers(const OvraClientConfigurationDataModel& data) {
    std::vector<MomentumTier> tiers;
    std::ranges::transform(data.Tiers, std::back_inserter(tiers), &ToTier);
    return tiers;
}

MomentumTier ToTier(const OvraTierDataModel& tier) {
    return {.TierId = tier.TierId,
            .MilestoneId = tier.Milestones.empty() ? std::nullopt : std::optional(tier.Milestones.front().Id),
            .Capacity = GetCapacity(tier),
            .Rewards = tier.Rewards ? tier.Rewards->Skus : std::vector<SkuItemDataModel>()};
}

// Only the first milestone counts: its price in tokens is the capacity. A tier without milestones
// gets 0 and so can't be filled.
int GetCapacity(const OvraTierDataModel& tier) {
    return tier.Milestones.empty() ? 0 : OvraMilestones::SkuCost(tier.Milestones.front(), SkuId::MomentumToken);
}

SkuCollectionDto ToRewardCollection(const std::vector<MomentumTier>& tiers, int tierIndex) {
    // An index outside the tiers throws, a negative one too, as the cast makes it huge.
    return {tiers.at(static_cast<std::size_t>(tierIndex)).Rewards, MomentumRewardIds::GetTierRewardId(tierIndex)};
}

}  // namespace MomentumConverter

std::string MomentumRewardIds::GetTierRewardId(int tierIndex) {
    return Text::Format("Tier{0}Reward", tierIndex);
}

}  // namespace Kavo::Features::Momentum
