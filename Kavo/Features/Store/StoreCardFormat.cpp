/*
 * Answers questions about items and their texts without keeping any state. Whether something
 * counts as a power-up is decided in FindPowerUp alone, and the checks for a list of rewards and
 * for a whole group build on it, so they can't disagree.
 */
#include "Kavo/Features/Store/StoreCardFormat.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/Lobby/FlyingSku/PowerUpExtensions.h"

namespace Kavo::Features::Store::StoreCardFormat {

SkuId FindPowerUp(const std::vector<SkuItemDataModel>& rewards) {
    // The order of the rewards matters: with coins first and two power-ups after them, the first
    // of the two is returned.
    for (const auto& reward : rewards) {
        if (const auto skuId = SkuExtensions::GetSkuId(reward); Lobby::PowerUpExtensions::IsPowerUp(skuId)) {
            return skuId;
        }
    }
    return SkuId::Unknown;
}

bool IsPowerUpsGroup(const StoreSinglesGroupDataModel& group) {
    // One item with a power-up is enough for the whole group, and an empty group has none.
    return std::ranges::any_of(group.Items, [](const auto& item) { return HasPowerUps(item.Rewards); });
}

void ApplyTitle(const Handle<LocalizedLabel>& title, const std::optional<std::string>& titleKey) {
    // A missing key and an empty one are treated alike. The label is switched on again when a
    // title is there, since it may have been hidden by an earlier call.
    const bool hasTitle = titleKey && !titleKey->empty();
    title->Owner().SetActive(hasTitle);
    if (hasTitle) {
        title->Bind("Store", *titleKey);
    }
}

Localization::Entry GetPowerUpDescription(SkuId skuId) {
    const auto key = [skuId] {
        switch (skuId) {
            case SkuId::PowerUpSingleDaub:
                return "ftue.round-rules-single-daub";
            case SkuId::PowerUpDoubleDaub:
                return "ftue.round-rules-double-daub";
            case SkuId::PowerUpInstantBingo:
                return "ftue.round-rules-pu-instant-bingo-description";
            case SkuId::PowerUpCandy:
                return "ftue.round-rules-pu-candy-description";
            case SkuId::PowerUpBomb:
                return "ftue.round-rules-pu-bomb-description";
            case SkuId::PowerUpGacha:
                return "ftue.round-rules-pu-gacha-description";
            case SkuId::PowerUpCluster:
                return "ftue.round-rules-pu-cluster-description";
            case SkuId::PowerUpCharacterCharge:
                return "ftue.round-rules-pu-character-charge-description";
            case SkuId::PowerUpSuperCharger:
                return "ftue.round-rules-pu-super-charger-description";
            // A new power-up needs a case above, or its description throws here. The Unknown that
            // FindPowerUp returns for rewards without power-ups ends here too, so check for it
            // first.
            default:
                throw ArgumentError("skuId", "SKU is not a power-up");
        }
    }();
    return {"Ftue", key};
}

}  // namespace Kavo::Features::Store::StoreCardFormat
