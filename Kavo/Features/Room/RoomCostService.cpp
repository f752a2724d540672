/*
 * Prices a round in the room that the round belongs to, and takes or returns coins and a free
 * round together in one transaction.
 */
#include "Kavo/Features/Room/RoomCostService.h"

namespace Kavo::Features::Room {

RoomCostData RoomCostService::GetCost(int modeIndex) const {
    const auto modes = _configs->GetRoomTargetConfig(_progress->RoundRoomNumber()).RoundModes;
    // An index outside the room's modes throws here.
    int cost = modes.at(static_cast<std::size_t>(modeIndex)).RoundCost;
    if (_balances->GetBalance(SkuId::FreeRound) < 1) {
        return {false, cost};
    }
    // A free round covers the price of the first mode. If that is 10, a mode for 30 still costs 20
    // coins, and the first mode costs none.
    return {true, std::max(0, cost - modes.front().RoundCost)};
}

bool RoomCostService::CanAfford(int modeIndex) {
    int coins = GetCost(modeIndex).CoinsToSpend;
    return coins < 1 || _balances->EnsureEnoughBalance(SkuId::Coins, coins);
}

bool RoomCostService::TrySpend(int modeIndex) {
    auto cost = GetCost(modeIndex);
    auto transaction = _storage->BeginTransaction();
    if ((cost.CoinsToSpend > 0 && !_balances->TrySpend(SkuId::Coins, cost.CoinsToSpend)) ||
        (cost.IsUsingFreeRound && !_balances->TrySpend(SkuId::FreeRound, 1))) {
        // Leaves without a commit, so coins taken just before aren't lost when the free round
        // can't be taken.
        return false;
    }
    transaction.Commit();
    return true;
}

void RoomCostService::GiveBack(const RoomCostData& cost) {
    auto transaction = _storage->BeginTransaction();
    if (cost.CoinsToSpend > 0) {
        _balances->Increase(SkuId::Coins, cost.CoinsToSpend);
    }
    if (cost.IsUsingFreeRound) {
        _balances->Increase(SkuId::FreeRound, 1);
    }
    transaction.Commit();
}

}  // namespace Kavo::Features::Room
