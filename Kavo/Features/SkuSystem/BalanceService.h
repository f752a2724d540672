#pragma once

#include "Kavo/Core/DataProvider/IDataProvider.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/SkuRegistry.h"

namespace Kavo::Features::SkuSystem {

// Stores each balance as a number of its own in the partition of the item's owner, so the back end keeps it with all
// else that is there.
class BalanceService final : public Object, public IBalanceService, public IInitializable {
public:
    BalanceService(Ref<SkuRegistry> registry, Ref<IDataProviderFactory> dataProviders, Ref<IKeyValueStorage> storage,
                   Ref<IBalanceContext> context)
        : _registry(std::move(registry)),
          _dataProviders(std::move(dataProviders)),
          _storage(std::move(storage)),
          _context(std::move(context)) {}

    Event<SkuId, int, int>& BalanceChanged() override { return _balanceChanged; }
    Event<SkuId>& NotEnoughBalance() override { return _notEnoughBalance; }

    int GetBalance(SkuId skuId) override;
    bool EnsureEnoughBalance(SkuId skuId, int amount) override;
    void Set(SkuId skuId, int amount) override;
    void Increase(SkuId skuId, int amount) override;
    bool TrySpend(SkuId skuId, int amount) override;

    void Initialize() override;
    void Dispose() override;

private:
    void Persist(SkuId skuId, int balance);
    void OnDiscarded();
    void OnReplaced();
    void OnSkuUnregistered(SkuId skuId);

    Ref<SkuRegistry> _registry;
    Ref<IDataProviderFactory> _dataProviders;
    Ref<IKeyValueStorage> _storage;
    Ref<IBalanceContext> _context;
    // The balances as they were last read or written.
    std::map<SkuId, int> _lastKnown;
    Event<SkuId, int, int> _balanceChanged;
    Event<SkuId> _notEnoughBalance;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Features::SkuSystem
