/*
 * Counts and pays for the uses of one activity. The published number of free uses is the owned
 * balance plus what was won in this round, and SetWon() recomputes it when either part changes. A
 * payment takes a won use first, then an owned one, then coins at the selected mode's price; the
 * last two go through a storage transaction.
 */
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceResources.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Bingo::RoundLastChance {

ModePrices ToModePrices(const std::optional<std::vector<Features::RoomProgression::ModeCostDataModel>>& costs) {
    ModePrices prices;
    if (costs) {
        for (const auto& cost : *costs) {
            // Entries that lack a mode or a cost are skipped.
            if (cost.ModeId && cost.Cost) {
                prices.emplace(*cost.ModeId, *cost.Cost);
            }
        }
    }
    return prices;
}

void LastChanceResources::Created() {
    Object::Created();
    _rewardGranted =
        _roomEventBus->Subscribe<Room::InRoundRewardGrantedEvent>(this, &LastChanceResources::OnRewardGranted);
    _balanceChanged = _balances->BalanceChanged().Subscribe(this, &LastChanceResources::OnBalanceChanged);
    SetWon(0);
}

void LastChanceResources::Dispose() {
    _rewardGranted.Reset();
    _balanceChanged.Reset();
}

void LastChanceResources::OnRewardGranted(const Room::InRoundRewardGrantedEvent& event) {
    if (event.SkuId == _freeUse) {
        SetWon(SkuExtensions::Sum(_won, event.Amount));
    }
}

void LastChanceResources::OnBalanceChanged(Core::SkuId skuId, int, int) {
    if (skuId == _freeUse) {
        // Setting the same count again recomputes the sum from the new balance.
        SetWon(_won);
    }
}

void LastChanceResources::SetWon(int count) {
    _won = count;
    _freeUses.SetValue(SkuExtensions::Sum(_balances->GetBalance(_freeUse), _won));
}

std::optional<SkuItemDataModel> LastChanceResources::Price() const {
    const auto& prices = _prices->Prices();
    auto price = prices.find(_modes->SelectedModeId());
    return price == prices.end() ? std::nullopt
                                 : std::optional(SkuExtensions::Create(Core::SkuId::Coins, price->second));
}

bool LastChanceResources::EnsureCanUse() {
    if (_freeUses.Value() > 0) {
        return true;
    }
    auto price = Price();
    return price && _balances->EnsureEnoughBalance(Core::SkuId::Coins, SkuExtensions::GetAmount(*price));
}

bool LastChanceResources::TryPay() {
    // Has to be read before anything is spent: with 1 free use left, the count is 0 afterwards and
    // the use would pass for a paid one.
    _wasLastUseFree = _freeUses.Value() > 0;
    if (_wasLastUseFree && _won > 0) {
        SetWon(_won - 1);
    } else {
        // With 2 owned and 0 won, this spends one unit of `_freeUse` and no coins.
        auto price = _wasLastUseFree ? SkuExtensions::Create(_freeUse, 1) : Price();
        if (!price || !TrySpend(SkuExtensions::GetSkuId(*price), SkuExtensions::GetAmount(*price))) {
            return false;
        }
    }
    _usedCount++;
    return true;
}

bool LastChanceResources::TrySpend(Core::SkuId skuId, int amount) {
    // Opened before the spending so that it is covered; a failed attempt returns without a commit.
    auto transaction = _storage->BeginTransaction("Use", _progress->CurrentRoundTransaction());
    if (!_balances->TrySpend(skuId, amount)) {
        return false;
    }
    transaction.Commit();
    return true;
}

std::optional<SkuItemDataModel> LastChanceResources::GetUnusedReward() const {
    return _won > 0 ? std::optional(SkuExtensions::Create(_freeUse, _won)) : std::nullopt;
}

}  // namespace Kavo::Bingo::RoundLastChance
