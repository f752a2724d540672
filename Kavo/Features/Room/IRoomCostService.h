#pragma once

namespace Kavo::Features::Room {

struct RoomCostData {
    // One voucher pays the price of the room's first mode.
    bool IsUsingFreeRound = false;
    int CoinsToSpend = 0;

    bool operator==(const RoomCostData&) const = default;
};

// What a round costs in the current room, by the mode's place among the room's modes; another index throws.
class IRoomCostService {
public:
    virtual ~IRoomCostService() = default;
    virtual RoomCostData GetCost(int modeIndex) const = 0;
    // Lets the player know when he can't.
    virtual bool CanAfford(int modeIndex) = 0;
    // All of it or, giving false, nothing. It then discards the transaction in which it is called.
    virtual bool TrySpend(int modeIndex) = 0;
    virtual void GiveBack(const RoomCostData& cost) = 0;
};

}  // namespace Kavo::Features::Room
