#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"

namespace Kavo::Features::Room {

// What a room pays, before the mode multiplies it.
class IBingoRewardsService {
public:
    virtual ~IBingoRewardsService() = default;
    // The rewards of one bingo on a card. Its number counts from 1, and the first bingo pays differently from the
    // others.
    virtual std::vector<SkuItemDataModel> GetRewards(int roomNumber, int bingoNumber) const = 0;
    // The summed rewards of all cards' first bingos and of their further ones, with each SKU once.
    virtual std::vector<SkuItemDataModel> GetRewards(int roomNumber, int uniqueBingoCount,
                                                     int extraBingoCount) const = 0;
    virtual std::vector<SkuItemDataModel> GetRoundCompletionRewards(int roomNumber) const = 0;
};

}  // namespace Kavo::Features::Room
