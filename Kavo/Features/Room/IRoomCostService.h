#pragma once

namespace Kavo::Features::Room {

struct RoomCostData {
    // Whether a voucher is used. It pays as much as the room's first mode costs.
    bool IsUsingFreeRound = false;
    int CoinsToSpend = 0;

    bool operator==(const RoomCostData&) const = default;
};

// What a round costs in the room that is played. `modeIndex` is the mode's place among the room's modes; another index
// throws.
class IRoomCostService {
public:
    virtual ~IRoomCostService() = default;
    virtual RoomCostData GetCost(int modeIndex) const = 0;
    // Tells the player, too, if he has too few coins.
    virtual bool CanAfford(int modeIndex) = 0;
    // Pays everything, or nothing and returns false. In that case it also discards the transaction in which it is
    // called.
    virtual bool TrySpend(int modeIndex) = 0;
    virtual void GiveBack(const RoomCostData& cost) = 0;
};

}  // namespace Kavo::Features::Room
