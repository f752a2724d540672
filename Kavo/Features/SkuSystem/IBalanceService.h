#pragma once

#include "Kavo/Core/SkuSystem/SkuId.h"

namespace Kavo::Features::SkuSystem {

// What the player has of each item: the one place where that is read and changed. A change is stored with the
// transaction that is open, if there is one, and told once that is committed. Give each a balance context (see
// IBalanceContext). Main thread only.
class IBalanceService {
public:
    virtual ~IBalanceService() = default;

    // The item, what there was, what there is.
    virtual Event<SkuId, int, int>& BalanceChanged() = 0;
    // Somebody wanted to spend more than there is: its counters shake.
    virtual Event<SkuId>& NotEnoughBalance() = 0;

    // 0 for what nobody owns now, such as the token of an event that is over.
    virtual int GetBalance(SkuId skuId) = 0;
    // Tells NotEnoughBalance if not; spends nothing.
    virtual bool EnsureEnoughBalance(SkuId skuId, int amount) = 0;
    // These two throw for an item that nobody owns; the transaction around them is lost then.
    virtual void Set(SkuId skuId, int amount) = 0;
    virtual void Increase(SkuId skuId, int amount) = 0;
    // False, and nothing spent, if there isn't enough, or for an amount below 1.
    virtual bool TrySpend(SkuId skuId, int amount) = 0;
};

}  // namespace Kavo::Features::SkuSystem
