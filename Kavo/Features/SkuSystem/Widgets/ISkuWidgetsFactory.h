#pragma once

#include "Kavo/Features/SkuSystem/Widgets/IBalancePanelWidgetView.h"
#include "Kavo/Features/SkuSystem/Widgets/IRewardPanelWidgetView.h"

namespace Kavo::Features::SkuSystem {

class IRewardPanelWidgetController {
public:
    virtual ~IRewardPanelWidgetController() = default;
    // Plays the claim effect of the items one after the other, on copies above all else. Ends when the last effect has
    // begun, not when it is over.
    virtual Task<> ShowClaimAnimationAsync(CancellationToken token) = 0;
    virtual void ShowClaimAnimation() = 0;
    // Empties the panel.
    virtual void Dispose() = 0;
};

// Keeps a counter up to date until it is disposed.
class IBalancePanelWidgetController {
public:
    virtual ~IBalancePanelWidgetController() = default;
    virtual void Dispose() = 0;
};

// Fills panels in the caller's view. The caller has to dispose the controllers that he gets. Balance panels inside a
// view that was loaded with its view controllers have theirs already.
class ISkuWidgetsFactory {
public:
    virtual ~ISkuWidgetsFactory() = default;
    // Throws for an id that the rewards registry doesn't know.
    virtual Ref<IRewardPanelWidgetController> CreateRewardPanel(const Handle<IRewardPanelWidgetView>& view,
                                                                const std::string& rewardId) = 0;
    virtual Ref<IBalancePanelWidgetController> CreateBalancePanel(const Handle<IBalancePanelWidgetView>& view) = 0;
};

}  // namespace Kavo::Features::SkuSystem
