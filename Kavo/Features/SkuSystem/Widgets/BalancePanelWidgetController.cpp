/*
 * Keeps a counter in step with the balance and the pending amounts of one item. Initialize reads
 * the item from the view, subscribes to both services and shows the first number without
 * animation; later changes of either service recompute the number and animate to it.
 */
#include "Kavo/Features/SkuSystem/Widgets/BalancePanelWidgetController.h"

namespace Kavo::Features::SkuSystem {

void BalancePanelWidgetController::Initialize() {
    _skuId = View()->SkuId();
    View()->SetSku(_skuId);
    AddDisposable(_balances->BalanceChanged().Subscribe(
        this, [](BalancePanelWidgetController* self, SkuId skuId, int, int) { self->OnChanged(skuId); }));
    AddDisposable(_balances->NotEnoughBalance().Subscribe(this, &BalancePanelWidgetController::OnNotEnoughBalance));
    AddDisposable(_pending->PendingChanged().Subscribe(this, &BalancePanelWidgetController::OnChanged));
    View()->SetBalance(DisplayedBalance());
}

// With a balance of 100 and 30 pending it gives 70; with 20 and 30 it gives 0, not -10. A negative
// balance is returned as it is.
int BalancePanelWidgetController::DisplayedBalance() const {
    const int balance = _balances->GetBalance(_skuId);
    // Pending amounts may have been spent already.
    return balance - std::min(_pending->GetPendingAmount(_skuId), std::max(balance, 0));
}

void BalancePanelWidgetController::OnChanged(SkuId skuId) {
    if (skuId == _skuId && View()) {
        View()->SetBalanceAnimated(DisplayedBalance());
    }
}

void BalancePanelWidgetController::OnNotEnoughBalance(SkuId skuId) {
    if (skuId == _skuId && View()) {
        View()->ShowUnsuccessfulSpend();
    }
}

}  // namespace Kavo::Features::SkuSystem
