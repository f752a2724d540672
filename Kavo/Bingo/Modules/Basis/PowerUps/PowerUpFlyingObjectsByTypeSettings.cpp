/*
 * Picks at random, by weight, what flies for a type of power-up; a type without an entry gives
 * null.
 */
#include "Kavo/Bingo/Modules/Basis/PowerUps/IPowerUpA2BFxProvider.h"
#include "Kavo/Core/Utility/WeightedRandomPicker.h"

namespace Kavo::Bingo::PowerUps {

COMPONENT(PoolableImpactFx);

const FlyingPowerUpObjectData* PowerUpFlyingObjectsByTypeSettings::GetFlyingObjectDataByType(
    Round::PowerUpType type) const {
    auto entry = std::ranges::find(Settings, type, &PowerUpFlyingItemPerTypeEntry::PowerUpType);
    if (entry == Settings.end()) {
        return nullptr;
    }
    Random random;
    WeightedRandomPicker<const FlyingPowerUpObjectData*> picker(random);
    for (const auto& item : entry->WeightedItems) {
        // The picker gets pointers into `Settings`, so the result is valid only while that list
        // stays unchanged.
        picker.Add(&item.FlyingItemData, item.Weight);
    }
    return picker.Pick();
}

}  // namespace Kavo::Bingo::PowerUps
