#pragma once

#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/CanvasProvider.h"
#include "Kavo/Features/SkuSystem/Widgets/FlyingSkuSettings.h"
#include "Kavo/Features/SkuSystem/Widgets/IRewardPanelWidgetView.h"

// How the icons of a reward fly.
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
// How many icons fly for this amount.
inline int GetClampedAmount(Core::SkuId skuId, int amount) {
    return std::clamp(amount, MinAmount(skuId), MaxAmount(skuId));
}

// Returns a flight for each item, from where the panel shows it. Items that have no place there don't fly.
std::vector<FlyingSkuAnimation> FromPanel(const IRewardPanelWidgetView& panel,
                                          const std::vector<SkuItemDataModel>& skus, const std::string& rewardId,
                                          const Core::ICanvasProvider& canvases, const Core::ICameraProvider& cameras);

}  // namespace Kavo::Features::SkuSystem::FlyingSkuAnimationExtensions
