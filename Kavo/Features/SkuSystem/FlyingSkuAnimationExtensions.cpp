/*
 * Pairs each item with the panel's view at the same index, and starts its flight where that view
 * stands, converted from world space to a local position in the canvas of the A2B animations.
 */
#include "Kavo/Features/SkuSystem/FlyingSkuAnimationExtensions.h"

#include "Kavo/Core/UI/SpaceUtils.h"

namespace Kavo::Features::SkuSystem {

std::vector<FlyingSkuAnimation> FlyingSkuAnimationExtensions::FromPanel(const IRewardPanelWidgetView& panel,
                                                                        const std::vector<SkuItemDataModel>& skus,
                                                                        const std::string& rewardId,
                                                                        const ICanvasProvider& canvases,
                                                                        const ICameraProvider& cameras) {
    std::vector<FlyingSkuAnimation> flights;
    const auto& views = panel.SkuViews();
    // Stops at the end of the shorter list: with 3 views and 5 items, only items 0 to 2 get a
    // flight.
    for (std::size_t i = 0; i < std::min(views.size(), skus.size()); i++) {
        const auto position = SpaceUtils::WorldToUILocalPosition(
            views[i]->OwnTransform().Position(), canvases.A2BAnimations()->OwnTransform(), cameras.UI(), cameras.UI());
        flights.push_back({skus[i], {position.X, position.Y}, rewardId});
    }
    return flights;
}

}  // namespace Kavo::Features::SkuSystem
