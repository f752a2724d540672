/*
 * Turns a display state and an optional price into what an activity's button shows, and passes its
 * clicks on while it is enabled. Reactions run through one animator, built on first use from the
 * view's own fields. The last-try label takes two steps: ToggleLastTry() notes that it is due, and
 * ShowLastTryLabelAsync() later scales it in.
 */
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceButtonView.h"

namespace Kavo::Bingo::RoundLastChance {

COMPONENT(LastChanceButtonView);

LastChanceButtonReactAnimator& LastChanceButtonView::Reactions() {
    if (!_reactions) {
        _reactions.emplace(&OwnTransform(), _flashOverlay, _popInCurve);
    }
    return *_reactions;
}

void LastChanceButtonView::OnEnabled() {
    Component::OnEnabled();
    _clicked = _activateButton->Clicked.Subscribe(this, [](LastChanceButtonView* self) { self->Clicked.Raise(); });
}

void LastChanceButtonView::Show(LastChanceFreeBoosterDisplayState state, const std::optional<SkuItemDataModel>& price) {
    const auto& reactions = Reactions();
    const bool isFree = state.Mode == LastChanceFreeBoosterDisplayMode::Free;
    // Requiring a price here is what makes `*price` valid further down.
    const bool isPaid = state.Mode == LastChanceFreeBoosterDisplayMode::Paid && price;
    reactions.SetActiveWithPopIn(_freeLabel, isFree);
    reactions.SetActiveWithPopIn(&_price->Owner(), isPaid);
    reactions.SetActiveWithPopIn(_freeUsesCountBadge, isFree);
    if (isPaid) {
        _price->SetSku(*price);
    }
    _freeUsesCountLabel->Text = std::to_string(state.FreeCount);
}

void LastChanceButtonView::ToggleLastTry(bool isLastTry) {
    _isLastTryPending = isLastTry;
    if (!isLastTry) {
        _lastTryLabel->SetActive(false);
    }
}

Task<> LastChanceButtonView::ShowLastTryLabelAsync(CancellationToken token) {
    // A repeated call ends at once instead of restarting the animation from zero scale.
    if (!_isLastTryPending || _lastTryLabel->IsActiveSelf()) {
        return ReadyTask();
    }
    _lastTryLabel->SetActive(true);
    _lastTryLabel->OwnTransform().SetLocalScale(0);
    return Tween::Scale(_lastTryLabel, 1, _lastTryShowDurationSeconds).Eased(Ease::OutBack).Done(std::move(token));
}

}  // namespace Kavo::Bingo::RoundLastChance
