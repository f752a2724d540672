/*
 * Fills the momentum page of the popup for leaving a round with the progress and the capacity of
 * the current tier.
 */
#include "Kavo/Features/Momentum/MomentumExitRoundContent.h"

namespace Kavo::Features::Momentum {

COMPONENT(MomentumExitRoundContentView);

bool MomentumExitRoundContentProvider::IsApplicable() const {
    const auto data = _state->Data();
    return data && data->CurrentTierProgress > 0;
}

// Reads the state without a null check, so IsApplicable must have returned true before. The view
// must be the one made from ContentViewAssetPath, or the cast throws.
void MomentumExitRoundContentProvider::SetupContent(
    Handle<ExitRoundConfirmation::IExitRoundConfirmationContentView> contentView) {
    const auto tiers = MomentumConverter::GetTiers(*_configuration);
    const auto& state = *_state->Data();
    dynamic_cast<MomentumExitRoundContentView&>(*contentView)
        .SetProgress(state.CurrentTierProgress, tiers.at(static_cast<std::size_t>(state.CurrentTierIndex)).Capacity);
}

}  // namespace Kavo::Features::Momentum
