/*
 * Keeps balances in memory for tests of code that earns or spends. Increases and successful spends
 * go through Set(), which raises the change at once, and the reasons given for movements are
 * collected as text for the test to read.
 */
#pragma once

#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"

namespace Kavo::Features::SkuSystem {

// Balances without a store.
class TestWallet final : public Object, public IBalanceService, public IBalanceContext {
public:
    Event<SkuId, int, int>& BalanceChanged() override { return _changed; }
    Event<SkuId>& NotEnoughBalance() override { return _notEnough; }
    // An item that was never set is added to the map with 0.
    int GetBalance(SkuId skuId) override { return _balances[skuId]; }
    bool EnsureEnoughBalance(SkuId skuId, int amount) override { return _balances[skuId] >= amount; }
    void Set(SkuId skuId, int amount) override {
        // The new amount is in place before the event is raised, so a listener that asks for the
        // balance gets the new one.
        int previous = std::exchange(_balances[skuId], amount);
        _changed.Raise(skuId, previous, amount);
    }
    void Increase(SkuId skuId, int amount) override { Set(skuId, _balances[skuId] + amount); }
    bool TrySpend(SkuId skuId, int amount) override {
        // A refused spend changes nothing and raises no event.
        if (amount <= 0 || _balances[skuId] < amount) {
            return false;
        }
        Set(skuId, _balances[skuId] - amount);
        return true;
    }
    Subscription Enter(BalanceMovementScope scope) override {
        // Written as "source/id", with nothing after the slash when there is no id.
        Reasons.push_back(scope.Source + "/" + scope.SourceId.value_or(""));
        return {};
    }
    std::optional<BalanceMovementScope> TryGetCurrent() const override { return {}; }

    std::vector<std::string> Reasons;

private:
    std::map<SkuId, int> _balances;
    Event<SkuId, int, int> _changed;
    Event<SkuId> _notEnough;
};

}  // namespace Kavo::Features::SkuSystem
