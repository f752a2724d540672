#pragma once

#include "Engine/Localization/LocalizedLabel.h"
#include "Kavo/Core/SkuSystem/SkuId.h"
#include "Kavo/Features/Store/Api/StoreDataModels.h"

namespace Kavo::Features::Store {

// What cards, tabs and analytics need to know about the items.
namespace StoreCardFormat {

// Returns Unknown if there is no power-up.
SkuId FindPowerUp(const std::vector<SkuItemDataModel>& rewards);
inline bool HasPowerUps(const std::vector<SkuItemDataModel>& rewards) {
    return FindPowerUp(rewards) != SkuId::Unknown;
}
// Whether the group sells power-ups; otherwise it sells coins.
bool IsPowerUpsGroup(const StoreSinglesGroupDataModel& group);
// Hides the label if there is no title.
void ApplyTitle(const Handle<LocalizedLabel>& title, const std::optional<std::string>& titleKey);
// Throws an ArgumentError if this is no power-up.
Localization::Entry GetPowerUpDescription(SkuId skuId);

}  // namespace StoreCardFormat

}  // namespace Kavo::Features::Store
