/*
 * Declares a cheat tab that acts on the event through the same run service, state and presenter
 * that real rounds use. The buttons made in BuildContent call into these services directly or
 * through ShowRewardsAsync, which hides the cheat panel, prepares a finished tier and then waits
 * for the presenter.
 */
#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Core/CheatSystem/ICheatsVisibilityToggle.h"
#include "Kavo/Features/Momentum/IMomentumPostRoundPresenter.h"
#include "Kavo/Features/Momentum/MomentumRunService.h"
#include "Kavo/Features/Momentum/Popup/MomentumPopupSegment.h"

namespace Kavo::Features::Momentum {

// Fills tiers without rounds, and shows the popups that follow a round.
class MomentumCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    // Takes each service but the registry as Lazy. The buttons' callbacks and the methods they
    // start are what use them, so building the tab needs none of them.
    MomentumCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Lazy<MomentumRunService> run,
                             Lazy<MomentumFeatureConfiguration> configuration, Lazy<MomentumFeatureState> state,
                             Lazy<MomentumPopupSegmentBuilder> segments, Lazy<IMomentumPostRoundPresenter> presenter,
                             Lazy<ICheatsVisibilityToggle> panel)
        : BaseCheatsTabHandler(std::move(registry)),
          _run(std::move(run)),
          _configuration(std::move(configuration)),
          _state(std::move(state)),
          _segments(std::move(segments)),
          _presenter(std::move(presenter)),
          _panel(std::move(panel)) {}

private:
    std::string TabId() const override { return "Momentum"; }
    int TabPriority() const override { return 5; }
    void BuildContent() override;
    // Started through Forget, so the button's callback returns while the popups are still open.
    Task<> ShowRewardsAsync();
    // Fills the current tier, unless there is something to show already.
    void EnsurePendingTierCompletion();

    Lazy<MomentumRunService> _run;
    Lazy<MomentumFeatureConfiguration> _configuration;
    Lazy<MomentumFeatureState> _state;
    Lazy<MomentumPopupSegmentBuilder> _segments;
    Lazy<IMomentumPostRoundPresenter> _presenter;
    Lazy<ICheatsVisibilityToggle> _panel;
};

}  // namespace Kavo::Features::Momentum
