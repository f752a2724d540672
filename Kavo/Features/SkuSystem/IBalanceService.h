#pragma once

#include "Kavo/Core/SkuSystem/SkuId.h"

namespace Kavo::Features::SkuSystem {

// What the player has of each item: the one place where that is read and changed. A change joins the transaction that
// is open, if there is one, and BalanceChanged is raised once that is committed. Create a balance context around each
// change (see IBalanceContext). Main thread only.
class IBalanceService {
public:
    virtual ~IBalanceService() = default;

    // Raised with the item, its balance before, and its balance now.
    virtual Event<SkuId, int, int>& BalanceChanged() = 0;
    // Raised when somebody wants to spend more than there is, so that the item's counters shake.
    virtual Event<SkuId>& NotEnoughBalance() = 0;

    // 0 for an item without an owner, such as the token of an event that is over.
    virtual int GetBalance(SkuId skuId) = 0;
    // Returns whether there is enough, and raises NotEnoughBalance if not. Spends nothing.
    virtual bool EnsureEnoughBalance(SkuId skuId, int amount) = 0;
    // Set() and Increase() throw an ArgumentError for an item without an owner, before they write anything.
    virtual void Set(SkuId skuId, int amount) = 0;
    virtual void Increase(SkuId skuId, int amount) = 0;
    // Returns false, and spends nothing, if there isn't enough, or for an amount below 1.
    virtual bool TrySpend(SkuId skuId, int amount) = 0;
};

}  // namespace Kavo::Features::SkuSystem
