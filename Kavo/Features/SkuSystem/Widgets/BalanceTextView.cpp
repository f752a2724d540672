/*
 * Shows a balance, counts to new values and shakes when a spend fails. Counting and shaking are
 * separate tweens, so either can restart without stopping the other. Every number passes through
 * Show, which also remembers it as the start of the next count.
 */
#include "Kavo/Features/SkuSystem/Widgets/BalanceTextView.h"

namespace Kavo::Features::SkuSystem {

COMPONENT(BalanceTextView);

void BalanceTextView::OnCreated() {
    Component::OnCreated();
    // Kept before any shake can tint the text, as both the shake and its OnKill return to this
    // colour.
    _initialColour = _balanceText->Colour;
}

void BalanceTextView::SetBalance(int balance) {
    _counting.Kill();
    Show(balance);
}

void BalanceTextView::SetBalanceAnimated(int balance) {
    _counting.Kill();
    if (!IsActiveAndEnabled()) {
        Show(balance);
        return;
    }
    // Starts from the number on screen: if a count from 100 to 200 is interrupted at 130, the next
    // one goes on from 130.
    _counting = Tween::Value(_displayedBalance, balance, CounterAnimationDuration, this, &BalanceTextView::Show)
                    .Eased(CounterAnimationEase);
}

void BalanceTextView::Show(int balance) {
    _displayedBalance = balance;
    _balanceText->Text = Text::Thousands(balance);
}

void BalanceTextView::ShowUnsuccessfulSpend() {
    // Has to come before the position is read below. The old shake's OnKill puts the text back;
    // otherwise a position in mid-shake would be taken for the resting place, and the text would
    // drift.
    _shaking.Kill();
    // With the default 0.5 seconds, the text turns to the error colour in the first 0.25 and back
    // in the second.
    const auto half = PunchDuration / 2;
    _shaking = Sequence()
                   .Append(Tween::PunchPosition(
                       _balanceText, {.By = {0, PunchStrength}, .Seconds = PunchDuration, .Vibrato = PunchVibrato}))
                   .Insert(0, Tween::Colour(_balanceText, ErrorColour, half))
                   .Insert(half, Tween::Colour(_balanceText, _initialColour, half))
                   .LinkTo(this)
                   .OnKill([text = _balanceText, colour = _initialColour,
                            position = _balanceText->OwnTransform().LocalPosition()] {
                       if (text) {
                           text->Colour = colour;
                           text->OwnTransform().SetLocalPosition(position);
                       }
                   });
}

}  // namespace Kavo::Features::SkuSystem
