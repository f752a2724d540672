/*
 * Declares the controller of the Momentum popup, which gets one MomentumPopupSegment as its
 * arguments and plays it. The flow loads the view, sets it up and presents the segment, while the
 * suspend, resume and stop hooks keep the music in step with it. The view and the tiers are filled
 * in during the flow, so the private methods that use them may run only after that.
 */
#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Audio/MusicDucking.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/TimerService/ITimerService.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/Momentum/Popup/MomentumMainPopupView.h"
#include "Kavo/Features/Momentum/Popup/MomentumPopupSegment.h"
#include "Kavo/Features/SkuSystem/Widgets/ISkuWidgetsFactory.h"

namespace Kavo::Features::Momentum {

// Shows the ladder of tiers, and how the current one fills. Closes with the event at the latest.
class MomentumPopupController final : public SuspendableViewController<MomentumPopupSegment> {
public:
    MomentumPopupController(Ref<UIPlaceholder> placeholder, Ref<IBackgroundMusicService> music,
                            Ref<MomentumEligibilityTracker> tracker, Ref<MomentumFeatureState> state,
                            Ref<MomentumFeatureConfiguration> configuration,
                            Ref<SkuSystem::ISkuWidgetsFactory> skuWidgets, Ref<IShowPopupControllerCommand> showPopup,
                            Ref<ITimerService> timers, Ref<IUiAnalyticsTracker> analytics)
        : _placeholder(std::move(placeholder)),
          _music(std::move(music)),
          _tracker(std::move(tracker)),
          _state(std::move(state)),
          _configuration(std::move(configuration)),
          _skuWidgets(std::move(skuWidgets)),
          _showPopup(std::move(showPopup)),
          _timers(std::move(timers)),
          _analytics(std::move(analytics)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    Task<> OnSuspendAsync(CancellationToken token) override;
    Task<> OnResumeAsync(CancellationToken token) override;
    // Runs for a cancelled flow too, so cleaning up that must not be missed belongs here and not
    // at the end of FlowAsync.
    void OnStop() override;

    void SetUp();
    void ShowReward(const Handle<SkuSystem::RewardPanelWidgetView>& panel, int tierIndex);
    // Sets the current prize and the tier's number, but not the bar: each presentation sets its
    // own starting progress afterwards.
    void ShowTier(int tierIndex);
    Task<> PresentAsync(CancellationToken token);
    // Reads the live state and saves what the player has now seen.
    Task<> PresentOverviewAsync(CancellationToken token);
    // Takes its values from Args alone and saves nothing; MarkPresented of the segment builder
    // records those tiers.
    Task<> PresentSegmentAsync(CancellationToken token);
    void OnInfo();

    Ref<UIPlaceholder> _placeholder;
    MusicDucking _music;
    Ref<MomentumEligibilityTracker> _tracker;
    Ref<MomentumFeatureState> _state;
    Ref<MomentumFeatureConfiguration> _configuration;
    Ref<SkuSystem::ISkuWidgetsFactory> _skuWidgets;
    Ref<IShowPopupControllerCommand> _showPopup;
    Ref<ITimerService> _timers;
    Ref<IUiAnalyticsTracker> _analytics;

    // Unset until FlowAsync has loaded it.
    Handle<MomentumMainPopupView> _view;
    std::vector<MomentumTier> _tiers;  // as they were when the popup opened
};

}  // namespace Kavo::Features::Momentum
