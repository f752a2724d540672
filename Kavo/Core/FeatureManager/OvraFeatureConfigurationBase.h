#pragma once

#include "Kavo/Core/FeatureManager/Api/OvraDataModels.h"
#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/SkuSystem/SkuId.h"

namespace Kavo::Core {

// The base for events made of tiers. The server may send the tiers of a run little by little.
class OvraFeatureConfigurationBase : public FeatureConfiguration<OvraClientConfigurationDataModel> {
protected:
    // Valid data has at least one tier, and each tier has milestones.
    bool IsValid(const OvraClientConfigurationDataModel& data) const override;
    // Merges the tiers by their ids; if any has none, the newer data counts alone.
    OvraClientConfigurationDataModel MergeData(const OvraClientConfigurationDataModel& existing,
                                               const OvraClientConfigurationDataModel& incoming) const override;
};

namespace OvraMilestones {

// Returns how many of this item the milestone's first cost option with items asks for; 0 if it asks for others.
int SkuCost(const OvraMilestoneDataModel& milestone, SkuId skuId);

}  // namespace OvraMilestones

// What features made of tiers tell the server: how far the player has come. Leaves out what is empty.
namespace OvraRequestParameters {
OrderedMap<std::string, JsonValue> Build(const std::string& completedTierId, const std::string& completedMilestoneId);
}

}  // namespace Kavo::Core
