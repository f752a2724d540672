/*
 * Keeps the button's token count up to date and opens the popup on a tap. Created reads the
 * balance once, and later changes arrive through the subscription.
 */
#include "Kavo/Features/Puzzles/PuzzlesNavButton.h"

#include "Kavo/Features/Puzzles/Popup/PuzzlesPopupController.h"

namespace Kavo::Features::Puzzles {

static const ClassLogger Log("PuzzlesNavButtonClickAction");

void PuzzlesProgressProvider::Created() {
    _tokens = _balances->GetBalance(SkuId::PuzzlesToken);
    _balanceChanged = _balances->BalanceChanged().Subscribe(this, &PuzzlesProgressProvider::OnBalanceChanged);
}

void PuzzlesProgressProvider::OnBalanceChanged(SkuId skuId, int, int balance) {
    // The event reports other balances too, which must not touch the count.
    if (skuId == SkuId::PuzzlesToken) {
        _tokens = balance;
        _progressChanged.Raise();
    }
}

void PuzzlesNavButtonClickAction::Execute(CancellationToken token) {
    // Not awaited, so the tap returns at once.
    Forget(_showPopup->ShowAsync<PuzzlesPopupController>(token), Log, token);
}

}  // namespace Kavo::Features::Puzzles
