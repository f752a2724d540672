#pragma once

#include "Kavo/Core/SkuSystem/SkuId.h"

namespace Kavo::Features::Lobby {

enum class PowerUpRarity : std::uint8_t { Common, Rare, Epic };

namespace PowerUpExtensions {

bool IsPowerUp(SkuId skuId);
// Throws for what is no power-up.
PowerUpRarity GetPowerUpRarity(SkuId skuId);

}  // namespace PowerUpExtensions

}  // namespace Kavo::Features::Lobby
