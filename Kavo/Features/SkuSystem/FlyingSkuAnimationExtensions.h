#pragma once

#include "Kavo/Core/SkuSystem/SkuId.h"

// How rewards fly, whatever their amount.
namespace Kavo::Features::SkuSystem::FlyingSkuAnimationExtensions {

inline bool ShouldRotate(Core::SkuId skuId) {
    return skuId == Core::SkuId::Coins || skuId == Core::SkuId::Stars;
}
inline int MinAmount(Core::SkuId skuId) {
    return skuId == Core::SkuId::Coins ? 3 : 0;
}
inline int MaxAmount(Core::SkuId skuId) {
    return skuId == Core::SkuId::Coins ? 15 : 10;
}
// The number of things that fly.
inline int GetClampedAmount(Core::SkuId skuId, int amount) {
    return std::clamp(amount, MinAmount(skuId), MaxAmount(skuId));
}

}  // namespace Kavo::Features::SkuSystem::FlyingSkuAnimationExtensions
