/*
 * Joins the panel view with the registry, the overlay and the widget camera. The reward is named
 * by Initialize(), not by the constructor, and is looked up again at each UpdateView(), so the
 * controller keeps the id rather than the items.
 */
#pragma once

#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Core/Presentation/WidgetSystem/WidgetSystemRoot.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"
#include "Kavo/Features/SkuSystem/Widgets/ISkuWidgetsFactory.h"

namespace Kavo::Features::SkuSystem {

// Shows one reward of the registry in a panel.
class RewardPanelWidgetController final : public ViewController<IRewardPanelWidgetView>,
                                          public IRewardPanelWidgetController {
public:
    RewardPanelWidgetController(Ref<IOverlaySystem> overlay, Ref<IWidgetCameraProvider> camera,
                                Ref<IRewardsRegistry> rewards)
        : _overlay(std::move(overlay)), _camera(std::move(camera)), _rewards(std::move(rewards)) {}

    void Initialize(std::string rewardId);
    // Shows the reward as it is in the registry now.
    void UpdateView();
    Task<> ShowClaimAnimationAsync(CancellationToken token) override;
    void ShowClaimAnimation() override;
    void Dispose() override;

private:
    Ref<IOverlaySystem> _overlay;
    Ref<IWidgetCameraProvider> _camera;
    Ref<IRewardsRegistry> _rewards;
    std::string _rewardId;
    // Its token goes to the runs of ShowClaimAnimation(); a run of ShowClaimAnimationAsync()
    // follows its caller's token instead.
    CancellationSource _lifetime;
};

}  // namespace Kavo::Features::SkuSystem
