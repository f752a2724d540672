/*
 * Builds the controllers of two widgets, the reward panel and the balance panel, and returns them
 * ready to use. Both methods keep one order: resolve from the scope, set the view, then
 * initialize.
 */
#include "Kavo/Features/SkuSystem/Widgets/SkuWidgetsFactory.h"

#include "Kavo/Features/SkuSystem/Widgets/BalancePanelWidgetController.h"
#include "Kavo/Features/SkuSystem/Widgets/RewardPanelWidgetController.h"

namespace Kavo::Features::SkuSystem {

Ref<IRewardPanelWidgetController> SkuWidgetsFactory::CreateRewardPanel(const Handle<IRewardPanelWidgetView>& view,
                                                                       const std::string& rewardId) {
    auto controller = _scope->Create<RewardPanelWidgetController>();
    // The view is set first, so that it is already there when Initialize runs.
    controller->SetView(view);
    controller->Initialize(rewardId);
    return controller;
}

Ref<IBalancePanelWidgetController> SkuWidgetsFactory::CreateBalancePanel(const Handle<IBalancePanelWidgetView>& view) {
    auto controller = _scope->Create<BalancePanelWidgetController>();
    controller->SetView(view);
    controller->Initialize();
    return controller;
}

}  // namespace Kavo::Features::SkuSystem
