#pragma once

#include "Engine/Localization/Localization.h"
#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/Presentation/InputBlockOverlay.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/CanvasProvider.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/Lobby/FlyingSku/FlyingSkuAnimationBatch.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"
#include "Kavo/Features/SkuSystem/Widgets/ISkuWidgetsFactory.h"

namespace Kavo::Features::RewardClaimPopup {

class ClaimPopupView;

struct RewardClaimPopupArguments {
    std::string RewardId;
    Localization::Entry Title;
    // Cancels the flights of the rewards, which may go on after the popup has closed.
    CancellationToken FlyingSkuCancellationToken;
    bool ShouldWaitForFlyingSkuAnimations = false;
    std::string TitleArgument;  // takes the place of {0} in the title
};

// Hands a reward over to the player. Whoever shows the popup has registered the reward and granted it as pending: the
// counters show it only once it has flown to them.
class RewardClaimPopupController final : public SuspendableViewController<RewardClaimPopupArguments> {
public:
    static constexpr double HideDelayAfterFlySpawnSeconds = 0.5;

    RewardClaimPopupController(Ref<UIPlaceholder> placeholder, Ref<SkuSystem::ISkuWidgetsFactory> skuWidgets,
                               Ref<SkuSystem::IRewardsRegistry> rewards, Ref<SkuSystem::IPendingBalanceService> pending,
                               Ref<Lobby::IFlyingSkuBatchCommand> flights, Ref<ICanvasProvider> canvases,
                               Ref<ICameraProvider> cameras, Ref<IUiAnalyticsTracker> analytics,
                               Ref<IInputBlockOverlay> inputBlock)
        : _placeholder(std::move(placeholder)),
          _skuWidgets(std::move(skuWidgets)),
          _rewards(std::move(rewards)),
          _pending(std::move(pending)),
          _flights(std::move(flights)),
          _canvases(std::move(canvases)),
          _cameras(std::move(cameras)),
          _analytics(std::move(analytics)),
          _inputBlock(std::move(inputBlock)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    Task<> OnResumeAsync(CancellationToken token) override;
    void OnStop() override;
    // Shows the view; the first time, its rewards are animated, too.
    Task<> ShowAsync(CancellationToken token);
    Task<> FlyAsync();
    Lobby::FlyingSkuAnimationBatch Flights() const;

    Ref<UIPlaceholder> _placeholder;
    Ref<SkuSystem::ISkuWidgetsFactory> _skuWidgets;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<SkuSystem::IPendingBalanceService> _pending;
    Ref<Lobby::IFlyingSkuBatchCommand> _flights;
    Ref<ICanvasProvider> _canvases;
    Ref<ICameraProvider> _cameras;
    Ref<IUiAnalyticsTracker> _analytics;
    Ref<IInputBlockOverlay> _inputBlock;
    Handle<ClaimPopupView> _view;
    Ref<SkuSystem::IRewardPanelWidgetController> _rewardPanel;
    bool _isRewardPanelShown = false;
};

}  // namespace Kavo::Features::RewardClaimPopup
