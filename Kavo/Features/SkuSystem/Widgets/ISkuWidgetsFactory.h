#pragma once

#include "Kavo/Features/SkuSystem/Widgets/IBalancePanelWidgetView.h"
#include "Kavo/Features/SkuSystem/Widgets/IRewardPanelWidgetView.h"

namespace Kavo::Features::SkuSystem {

class IRewardPanelWidgetController {
public:
    virtual ~IRewardPanelWidgetController() = default;
    // Copies of the items play their claim effect above all else, one after the other. Ends before the last has.
    virtual Task<> ShowClaimAnimationAsync(CancellationToken token) = 0;
    virtual void ShowClaimAnimation() = 0;
    // Empties the panel.
    virtual void Dispose() = 0;
};

// Keeps a counter right for as long as it lives.
class IBalancePanelWidgetController {
public:
    virtual ~IBalancePanelWidgetController() = default;
    virtual void Dispose() = 0;
};

// Fills panels that stand in somebody's view. Whoever calls disposes what he gets. Balance panels inside a view that
// was loaded with its view controllers have theirs already.
class ISkuWidgetsFactory {
public:
    virtual ~ISkuWidgetsFactory() = default;
    // Throws for an id that the rewards registry doesn't know.
    virtual Ref<IRewardPanelWidgetController> CreateRewardPanel(const Handle<IRewardPanelWidgetView>& view,
                                                                const std::string& rewardId) = 0;
    virtual Ref<IBalancePanelWidgetController> CreateBalancePanel(const Handle<IBalancePanelWidgetView>& view) = 0;
};

}  // namespace Kavo::Features::SkuSystem
