#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"

namespace Kavo::Features::Room {

// What a room pays, before the mode multiplies it.
class IBingoRewardsService {
public:
    virtual ~IBingoRewardsService() = default;
    // A card's first bingo pays otherwise than its further ones; numbers count from 1.
    virtual std::vector<SkuItemDataModel> GetRewards(int roomNumber, int bingoNumber) const = 0;
    // For the first bingos of so many cards and so many further ones; each SKU once.
    virtual std::vector<SkuItemDataModel> GetRewards(int roomNumber, int uniqueBingoCount,
                                                     int extraBingoCount) const = 0;
    virtual std::vector<SkuItemDataModel> GetRoundCompletionRewards(int roomNumber) const = 0;
};

}  // namespace Kavo::Features::Room
