/*
 * Reads and writes balances in the partition of the item's owner, and raises their changes once
 * they are committed. Set(), Increase() and TrySpend() all write through Persist(), which joins
 * the store's transaction and puts off the event until after the commit. Reads and writes also
 * update _lastKnown, which supplies the old balance when the store is replaced or an item loses
 * its owner.
 */
#include "Kavo/Features/SkuSystem/BalanceService.h"

#include "Kavo/Core/SkuSystem/BalanceKey.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::SkuSystem {

static const ClassLogger Log("BalanceService");

// The key is stored data, so the names of the items must never change.
static std::string KeyOf(SkuId skuId) {
    return Text::Lower(Enums::Name(skuId)) + BalanceKeySuffix;
}

void BalanceService::Initialize() {
    _subscriptions.push_back(_registry->SkuUnregistered().Subscribe(this, &BalanceService::OnSkuUnregistered));
    _subscriptions.push_back(
        _storage->Discarded().Subscribe(this, [](BalanceService* self, const auto&) { self->OnDiscarded(); }));
    _subscriptions.push_back(
        _storage->Replaced().Subscribe(this, [](BalanceService* self, const auto&) { self->OnReplaced(); }));
}

void BalanceService::Dispose() {
    _subscriptions.clear();
}

int BalanceService::GetBalance(SkuId skuId) {
    if (!_registry->IsRegistered(skuId)) {
        return 0;
    }
    auto provider = _dataProviders->GetDataProvider(_registry->GetStatePrefix(skuId));
    // Reading records the balance as well, which is why this method isn't const.
    return _lastKnown[skuId] = provider->Get<int>(KeyOf(skuId));
}

bool BalanceService::EnsureEnoughBalance(SkuId skuId, int amount) {
    if (GetBalance(skuId) >= amount) {
        return true;
    }
    _notEnoughBalance.Raise(skuId);
    return false;
}

void BalanceService::Set(SkuId skuId, int amount) {
    Persist(skuId, amount);
    Log->Info(Text::Format("Sku set: SkuId={0}, NewBalance={1}", skuId, amount));
}

void BalanceService::Increase(SkuId skuId, int amount) {
    if (amount < 0) {
        throw ArgumentError("amount", "Amount must be non-negative.");
    }
    // Adding 0 writes nothing and raises nothing, whereas Set() writes and raises even if the
    // balance stays the same.
    if (amount > 0) {
        Persist(skuId, SkuExtensions::Sum(GetBalance(skuId), amount));
    }
}

bool BalanceService::TrySpend(SkuId skuId, int amount) {
    // The order matters: an amount below 1 is refused before EnsureEnoughBalance() could raise
    // NotEnoughBalance.
    if (amount <= 0 || !EnsureEnoughBalance(skuId, amount)) {
        return false;
    }
    const auto balance = GetBalance(skuId) - amount;
    Persist(skuId, balance);
    Log->Info(Text::Format("Sku spent: SkuId={0}, Amount={1}, NewBalance={2}", skuId, amount, balance));
    return true;
}

void BalanceService::Persist(SkuId skuId, int balance) {
    // For an item without an owner, this throws before the transaction begins, which would discard the caller's, too.
    auto provider = _dataProviders->GetDataProvider(_registry->GetStatePrefix(skuId));
    const auto scope = _context->TryGetCurrent();
    auto transaction = _storage->BeginTransaction(scope ? scope->Action : "");
    // Has to be read before the new balance is written, since the event needs both.
    const auto previous = GetBalance(skuId);
    provider->Set(KeyOf(skuId), balance);
    // Set before the commit; if the transaction is discarded, OnDiscarded() reads the stored
    // balance back.
    _lastKnown[skuId] = balance;
    // The commit may come when the caller's context has ended, so the listeners get that context again.
    _storage->RunAfterCommit(this, [skuId, previous, balance, scope](BalanceService* self) {
        auto context = scope ? self->_context->Enter(*scope) : Subscription();
        self->_balanceChanged.RaiseReporting(skuId, previous, balance);
    });
    transaction.Commit();
}

void BalanceService::OnDiscarded() {
    // Only refreshes _lastKnown. No event is needed, as the discarded changes were never raised.
    for (const auto& [skuId, balance] : std::map(_lastKnown)) {
        GetBalance(skuId);
    }
}

void BalanceService::OnReplaced() {
    // Works on a copy because GetBalance() overwrites the entry in _lastKnown, and the comparison
    // would then find no difference. With 50 last known and 80 in the new state, listeners get 50
    // and 80.
    for (const auto& [skuId, lastKnown] : std::map(_lastKnown)) {
        if (const auto balance = GetBalance(skuId); balance != lastKnown) {
            _balanceChanged.RaiseReporting(skuId, lastKnown, balance);
        }
    }
}

void BalanceService::OnSkuUnregistered(SkuId skuId) {
    // Listeners see the balance fall to 0, though the stored number isn't touched. An item that
    // was never read or written has no entry and raises nothing.
    if (auto known = _lastKnown.extract(skuId)) {
        _balanceChanged.RaiseReporting(skuId, known.mapped(), 0);
    }
}

}  // namespace Kavo::Features::SkuSystem
