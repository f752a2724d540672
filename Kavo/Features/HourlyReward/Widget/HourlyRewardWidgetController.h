/*
 * Connects the hourly reward service with the widget's view. Availability decides whether the
 * widget is shown, the next claim time drives the countdown, and a tap starts an asynchronous
 * claim. The panel, the countdown and the click subscription are made by Show and released by
 * Hide, while the cancellation source lasts as long as the controller.
 */
#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Core/Presentation/InputBlockOverlay.h"
#include "Kavo/Core/TimerService/ITimerService.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/CanvasProvider.h"
#include "Kavo/Features/HourlyReward/HourlyRewardService.h"
#include "Kavo/Features/HourlyReward/Widget/HourlyRewardWidgetView.h"
#include "Kavo/Features/Lobby/FlyingSku/FlyingSkuAnimationBatch.h"
#include "Kavo/Features/SkuSystem/Widgets/ISkuWidgetsFactory.h"

namespace Kavo::Features::HourlyReward {

// The widget is seen while the feature runs. A tap claims the reward, which flies to its counters, and the countdown
// begins anew.
class HourlyRewardWidgetController final : public ViewController<HourlyRewardWidgetView>, public IInitializable {
public:
    HourlyRewardWidgetController(Ref<IHourlyRewardService> service, Ref<SkuSystem::ISkuWidgetsFactory> skuWidgets,
                                 Ref<ITimerService> timers, Ref<Lobby::IFlyingSkuBatchCommand> flights,
                                 Ref<SkuSystem::IRewardsRegistry> rewards, Ref<IInputBlockOverlay> inputBlock,
                                 Ref<ICanvasProvider> canvases, Ref<ICameraProvider> cameras, Ref<IClock> clock,
                                 Ref<IUiAnalyticsTracker> analytics)
        : _service(std::move(service)),
          _skuWidgets(std::move(skuWidgets)),
          _timers(std::move(timers)),
          _flights(std::move(flights)),
          _rewards(std::move(rewards)),
          _inputBlock(std::move(inputBlock)),
          _canvases(std::move(canvases)),
          _cameras(std::move(cameras)),
          _clock(std::move(clock)),
          _analytics(std::move(analytics)) {}

    void Initialize() override;
    void Dispose() override;

private:
    void OnAvailableChanged(bool isAvailable);
    // Needs a hidden widget, because it overwrites the panel without disposing an earlier one.
    void Show();
    // May be called when the widget is hidden already, as happens before the first Show.
    void Hide();
    // Replaces a running countdown, so it can be called again whenever the claim time changes.
    void ScheduleCountdown();
    // Zero or less means that the reward is ready.
    void OnSecondsLeft(std::int64_t seconds);
    void OnClaimClicked();
    Task<> ClaimAsync(CancellationToken token);
    Lobby::FlyingSkuAnimationBatch Flights() const;

    Ref<IHourlyRewardService> _service;
    Ref<SkuSystem::ISkuWidgetsFactory> _skuWidgets;
    Ref<ITimerService> _timers;
    Ref<Lobby::IFlyingSkuBatchCommand> _flights;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<IInputBlockOverlay> _inputBlock;
    Ref<ICanvasProvider> _canvases;
    Ref<ICameraProvider> _cameras;
    Ref<IClock> _clock;
    Ref<IUiAnalyticsTracker> _analytics;
    // Cancelled in Dispose, not in Hide.
    CancellationSource _lifetime;
    Ref<SkuSystem::IRewardPanelWidgetController> _rewardPanel;  // null while the widget is hidden
    // The tick and end subscriptions of the current timer, cleared before that timer is removed.
    std::vector<Subscription> _countdown;
    // Set last in Show and reset first in Hide, so taps arrive only while the widget is complete.
    Subscription _claimClicked;
};

}  // namespace Kavo::Features::HourlyReward
