#pragma once

#include "Engine/Localization/LocalizedLabel.h"
#include "Kavo/Core/SkuSystem/SkuId.h"
#include "Kavo/Features/Store/Api/StoreDataModels.h"

namespace Kavo::Features::Store {

// What cards, tabs and analytics want to know of the items.
namespace StoreCardFormat {

// Unknown without any.
SkuId FindPowerUp(const std::vector<SkuItemDataModel>& rewards);
inline bool HasPowerUps(const std::vector<SkuItemDataModel>& rewards) {
    return FindPowerUp(rewards) != SkuId::Unknown;
}
// Else it sells coins.
bool IsPowerUpsGroup(const StoreSinglesGroupDataModel& group);
// Hides the title of what has none.
void ApplyTitle(const Handle<LocalizedLabel>& title, const std::optional<std::string>& titleKey);
// Throws an ArgumentError for what is no power-up.
Localization::Entry GetPowerUpDescription(SkuId skuId);

}  // namespace StoreCardFormat

}  // namespace Kavo::Features::Store
