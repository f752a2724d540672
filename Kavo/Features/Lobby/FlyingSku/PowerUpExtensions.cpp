/*
 * Looks up power-ups and their rarity in one table, which also decides what counts as a power-up
 * at all.
 */
#include "Kavo/Features/Lobby/FlyingSku/PowerUpExtensions.h"

namespace Kavo::Features::Lobby::PowerUpExtensions {

// A power-up without a row here is treated as none, and the flight order then puts it last.
static constexpr std::pair<SkuId, PowerUpRarity> Rarities[] = {
    {SkuId::PowerUpSingleDaub, PowerUpRarity::Common}, {SkuId::PowerUpDoubleDaub, PowerUpRarity::Rare},
    {SkuId::PowerUpInstantBingo, PowerUpRarity::Epic}, {SkuId::PowerUpCandy, PowerUpRarity::Epic},
    {SkuId::PowerUpBomb, PowerUpRarity::Rare},         {SkuId::PowerUpGacha, PowerUpRarity::Common},
    {SkuId::PowerUpCluster, PowerUpRarity::Epic},      {SkuId::PowerUpCharacterCharge, PowerUpRarity::Common},
    {SkuId::PowerUpSuperCharger, PowerUpRarity::Rare},
};

// Gives the end of the table for an unknown SKU, so callers must compare before they dereference.
static const auto* Find(SkuId skuId) {
    return std::ranges::find(Rarities, skuId, &std::pair<SkuId, PowerUpRarity>::first);
}

bool IsPowerUp(SkuId skuId) {
    return Find(skuId) != std::end(Rarities);
}

PowerUpRarity GetPowerUpRarity(SkuId skuId) {
    const auto* found = Find(skuId);
    if (found == std::end(Rarities)) {
        throw ArgumentError("skuId", Text::Format("SKU is not a power-up: {0}", skuId));
    }
    return found->second;
}

}  // namespace Kavo::Features::Lobby::PowerUpExtensions
