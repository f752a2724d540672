#include "Kavo/Features/SkuSystem/BalanceMovementTracker.h"

namespace Kavo::Features::SkuSystem {

static const ClassLogger Log("BalanceMovementTracker");

void BalanceMovementTracker::Initialize() {
    _balanceChanged = _balances->BalanceChanged().Subscribe(this, &BalanceMovementTracker::OnBalanceChanged);
}

void BalanceMovementTracker::OnBalanceChanged(SkuId skuId, int before, int after) {
    if (skuId == SkuId::Unknown || !_registry->IsRegistered(skuId)) {
        // There is no change to report: the event of these tokens is over, and the tokens are still stored.
        return;
    }
    if (const auto scope = _context->TryGetCurrent()) {
        _analytics->SendEvent(BalanceMovementEventData{.SkuId = static_cast<std::int32_t>(skuId),
                                                       .Source = scope->Source,
                                                       .Action = scope->Action,
                                                       .SourceId = scope->SourceId,
                                                       .BalanceBefore = before,
                                                       .BalanceAfter = after});
    } else {
        // This also happens when the back end's state has replaced the stored one.
        Log->Warn("Was changed balance for Sku, but it wasn't covered by context. SkuId : " + Enums::Name(skuId));
    }
}

}  // namespace Kavo::Features::SkuSystem
