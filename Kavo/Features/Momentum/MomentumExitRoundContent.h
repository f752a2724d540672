/*
 * Pairs a provider with a view for one page of the popup for leaving a round. The provider decides
 * from the stored state whether the page applies, names the asset of the view, and later passes
 * the numbers to the view made from it. The view hands them on to its progress bar.
 */
#pragma once

#include "Kavo/Core/UI/Progress/ProgressView.h"
#include "Kavo/Features/ExitRoundConfirmation/ExitRoundConfirmationContent.h"
#include "Kavo/Features/Momentum/MomentumTiers.h"

// Shows the player who wants to leave a round his progress in the current tier, which a round without tokens empties.
namespace Kavo::Features::Momentum {

class MomentumExitRoundContentView : public Component, public ExitRoundConfirmation::IExitRoundConfirmationContentView {
public:
    void SetProgress(int progress, int capacity) { _progressView->UpdateProgress(progress, capacity); }

private:
    Handle<ProgressView> _progressView;

    // Names the private field for reflection, so a renamed or added view field must be changed
    // here too.
    BOOST_DESCRIBE_CLASS(MomentumExitRoundContentView, (Component), (), (), (_progressView))
};

class MomentumExitRoundContentProvider final : public Object,
                                               public ExitRoundConfirmation::IExitRoundConfirmationContentProvider {
public:
    MomentumExitRoundContentProvider(Ref<MomentumFeatureState> state, Ref<MomentumFeatureConfiguration> configuration)
        : _state(std::move(state)), _configuration(std::move(configuration)) {}

    int Priority() const override { return 1; }
    // True only with stored progress above 0, since an empty tier has nothing to lose.
    bool IsApplicable() const override;
    std::string ContentViewAssetPath() const override {
        return "Kavo/Features/Momentum/Content/momentum-exit-round-content-view";
    }
    void SetupContent(Handle<ExitRoundConfirmation::IExitRoundConfirmationContentView> contentView) override;

private:
    Ref<MomentumFeatureState> _state;
    Ref<MomentumFeatureConfiguration> _configuration;
};

}  // namespace Kavo::Features::Momentum
