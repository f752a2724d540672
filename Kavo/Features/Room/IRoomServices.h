#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"
#include "Kavo/Core/SkuSystem/SkuId.h"

namespace Kavo::Features::Room {

// What a room pays for its bingos, before the mode multiplies it.
class IBingoRewardsService {
public:
    virtual ~IBingoRewardsService() = default;
    // A card's first bingo pays otherwise than its further ones; numbers count from 1.
    virtual std::vector<SkuItemDataModel> GetRewards(int roomNumber, int bingoNumber) const = 0;
};

class IRoomProgressService {
public:
    virtual ~IRoomProgressService() = default;
    virtual int CurrentRoomNumber() const = 0;
};

// A way to play a room: dearer ones multiply its rewards.
struct RoundModeData {
    int Id = 0;
    OrderedMap<SkuId, int> Multipliers;

    int GetMultiplier(SkuId skuId) const {
        auto found = Multipliers.find(skuId);
        return found == Multipliers.end() ? 1 : found->second;
    }
};

class IRoundModesService {
public:
    virtual ~IRoundModesService() = default;
    // Empty when the room has no such mode.
    virtual std::optional<RoundModeData> GetSelectedMode() const = 0;
};

}  // namespace Kavo::Features::Room
