/*
 * Builds a cheat tab that moves the tiers through the run service and replays the popups that
 * follow a round. The replay first tries to have a finished tier waiting, since the presenter
 * shows nothing when no segments are built.
 */
#include "Kavo/Features/Momentum/Cheats/MomentumCheatsTabHandler.h"

namespace Kavo::Features::Momentum {

static const ClassLogger Log("MomentumCheatsTabHandler");

void MomentumCheatsTabHandler::BuildContent() {
    AddSectionHeader("Event");
    const auto row = AddRow();
    const auto field = CheatElements::AddNumberField(*row, "Points", 1);
    CheatElements::AddSmallButton(*row, "Add tier progress",
                                  [this, field] { _run->AddTierProgress(CheatElements::NumberIn(*field)); });
    AddButton("Reset tiers & progress", [this] { _run->ResetTiersAndProgress(); });
    AddButton("Trigger post-round rewards flow", [this] { Forget(ShowRewardsAsync(), Log, {}); });
}

Task<> MomentumCheatsTabHandler::ShowRewardsAsync() {
    _panel->SetVisible(false);
    EnsurePendingTierCompletion();
    co_await _presenter->ShowIfPendingAsync({});
}

void MomentumCheatsTabHandler::EnsurePendingTierCompletion() {
    if (!_segments->Build().empty()) {
        return;
    }
    const auto tiers = MomentumConverter::GetTiers(*_configuration.Get());
    const auto state = _state->Data();
    // A stored index can lie outside the configured tiers, for instance when there are none. Then
    // nothing is added.
    if (state && state->CurrentTierIndex >= 0 && std::cmp_less(state->CurrentTierIndex, tiers.size())) {
        const auto& tier = tiers[static_cast<std::size_t>(state->CurrentTierIndex)];
        // With a capacity of 50 and a progress of 30 this adds 20, which just finishes the tier.
        // The minimum is 1 because 0 points count as a round without tokens and would empty the
        // tier.
        _run->AddTierProgress(std::max(1, tier.Capacity - state->CurrentTierProgress));
    }
}

}  // namespace Kavo::Features::Momentum
