#pragma once

#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/CanvasProvider.h"
#include "Kavo/Features/SkuSystem/Widgets/FlyingSkuSettings.h"
#include "Kavo/Features/SkuSystem/Widgets/IRewardPanelWidgetView.h"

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

// Each item from where the panel shows it. What has no place there doesn't fly.
std::vector<FlyingSkuAnimation> FromPanel(const IRewardPanelWidgetView& panel,
                                          const std::vector<SkuItemDataModel>& skus, const std::string& rewardId,
                                          const Core::ICanvasProvider& canvases, const Core::ICameraProvider& cameras);

}  // namespace Kavo::Features::SkuSystem::FlyingSkuAnimationExtensions
