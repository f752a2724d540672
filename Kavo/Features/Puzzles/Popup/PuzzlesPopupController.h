#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Audio/MusicDucking.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/TimerService/ITimerService.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/Puzzles/Popup/PuzzlesPopupView.h"
#include "Kavo/Features/Puzzles/PuzzlesRunService.h"
#include "Kavo/Features/SkuSystem/Widgets/ISkuWidgetsFactory.h"

namespace Kavo::Features::Puzzles {

// Where the player plays the event: the current puzzle, his tokens, and what there is to win. It closes when the puzzle
// is complete, and ends with the event at the latest.
class PuzzlesPopupController final : public SuspendableViewController<> {
public:
    PuzzlesPopupController(Ref<UIPlaceholder> placeholder, Ref<IBackgroundMusicService> music,
                           Ref<PuzzlesFeatureConfiguration> configuration, Ref<PuzzlesEligibilityTracker> tracker,
                           Ref<IPuzzlesRunService> run, Ref<SkuSystem::ISkuWidgetsFactory> skuWidgets,
                           Ref<IShowPopupControllerCommand> showPopup, Ref<ITimerService> timers,
                           Ref<IUiAnalyticsTracker> analytics)
        : _placeholder(std::move(placeholder)),
          _music(std::move(music)),
          _configuration(std::move(configuration)),
          _tracker(std::move(tracker)),
          _run(std::move(run)),
          _skuWidgets(std::move(skuWidgets)),
          _showPopup(std::move(showPopup)),
          _timers(std::move(timers)),
          _analytics(std::move(analytics)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    Task<> OnSuspendAsync(CancellationToken token) override;
    Task<> OnResumeAsync(CancellationToken token) override;
    void OnStop() override;
    // Returns false, and reports it, if there are no puzzles.
    bool SetUp();
    void OnInfo();

    Ref<UIPlaceholder> _placeholder;
    MusicDucking _music;
    Ref<PuzzlesFeatureConfiguration> _configuration;
    Ref<PuzzlesEligibilityTracker> _tracker;
    Ref<IPuzzlesRunService> _run;
    Ref<SkuSystem::ISkuWidgetsFactory> _skuWidgets;
    Ref<IShowPopupControllerCommand> _showPopup;
    Ref<ITimerService> _timers;
    Ref<IUiAnalyticsTracker> _analytics;
    Handle<PuzzlesPopupView> _view;
};

}  // namespace Kavo::Features::Puzzles
