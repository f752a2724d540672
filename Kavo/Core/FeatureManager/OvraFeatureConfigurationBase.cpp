/*
 * Judges and merges the data of tiered events, looks up item prices in milestones and builds the
 * progress part of a request. MergeData() changes a copy of the stored data and doesn't ask
 * IsValid() about the result.
 */
#include "Kavo/Core/FeatureManager/OvraFeatureConfigurationBase.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Core {

bool OvraFeatureConfigurationBase::IsValid(const OvraClientConfigurationDataModel& data) const {
    // none_of() holds for an empty list too, so having no tiers needs its own test.
    return !data.Tiers.empty() &&
           std::ranges::none_of(data.Tiers, [](const auto& tier) { return tier.Milestones.empty(); });
}

OvraClientConfigurationDataModel OvraFeatureConfigurationBase::MergeData(
    const OvraClientConfigurationDataModel& existing, const OvraClientConfigurationDataModel& incoming) const {
    // Two tiers with empty ids would pass for the same one.
    auto canMerge = [](const auto& data) {
        return !data.Tiers.empty() && std::ranges::none_of(data.Tiers, &std::string::empty, &OvraTierDataModel::TierId);
    };
    if (!canMerge(existing) || !canMerge(incoming)) {
        return incoming;
    }
    auto merged = existing;
    // With A and B stored and B and C incoming, the result is A, the new B, C: a known tier is
    // replaced whole in its place, a new one goes to the end.
    for (const auto& tier : incoming.Tiers) {
        const auto same = std::ranges::find(merged.Tiers, tier.TierId, &OvraTierDataModel::TierId);
        if (same == merged.Tiers.end()) {
            merged.Tiers.push_back(tier);
        } else {
            *same = tier;
        }
    }
    // Besides the tiers, only these two are taken over, and only when sent.
    if (incoming.ManifestId) {
        merged.ManifestId = incoming.ManifestId;
    }
    if (incoming.InviteFriends) {
        merged.InviteFriends = incoming.InviteFriends;
    }
    return merged;
}

int OvraMilestones::SkuCost(const OvraMilestoneDataModel& milestone, SkuId skuId) {
    const auto option =
        std::ranges::find(milestone.CostOptions, OvraCostOptionType::Sku, &OvraCostOptionDataModel::Type);
    if (option == milestone.CostOptions.end()) {
        return 0;
    }
    const auto cost = std::ranges::find(option->SkuCostObject, skuId, &SkuExtensions::GetSkuId);
    return cost == option->SkuCostObject.end() ? 0 : SkuExtensions::GetAmount(*cost);
}

OrderedMap<std::string, JsonValue> OvraRequestParameters::Build(const std::string& completedTierId,
                                                                const std::string& completedMilestoneId) {
    OrderedMap<std::string, JsonValue> parameters;
    if (!completedTierId.empty()) {
        parameters["completedTierId"] = JsonValue(completedTierId);
    }
    if (!completedMilestoneId.empty()) {
        parameters["completedMilestoneId"] = JsonValue(completedMilestoneId);
    }
    return parameters;
}

}  // namespace Kavo::Core
