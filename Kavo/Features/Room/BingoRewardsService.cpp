/*
 * Reads a room's bingo and round completion rewards from its configuration, and turns missing
 * parts into empty lists. The GetRewards() that takes two counts builds on the one that takes a
 * bingo number: it multiplies each reward by its count and merges equal SKUs into one amount.
 */
#include "Kavo/Features/Room/BingoRewardsService.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::Room {

std::vector<SkuItemDataModel> BingoRewardsService::GetRewards(int roomNumber, int bingoNumber) const {
    auto room = _configs->GetConfig(roomNumber);
    const auto& rewards = room->Bcs.BaseBingoRewards;
    // Only number 1 selects the unique rewards; every other number, even 0, gets the extra ones.
    return rewards ? (bingoNumber == 1 ? rewards->Unique : rewards->Extra).value_or(std::vector<SkuItemDataModel>())
                   : std::vector<SkuItemDataModel>();
}

std::vector<SkuItemDataModel> BingoRewardsService::GetRewards(int roomNumber, int uniqueBingoCount,
                                                              int extraBingoCount) const {
    OrderedMap<SkuId, int> amounts;
    // The first of each pair only selects the reward list: 2 stands for all further bingos,
    // however many there are.
    for (auto [bingoNumber, count] : {std::pair(1, uniqueBingoCount), std::pair(2, extraBingoCount)}) {
        if (count < 1) {
            continue;
        }
        for (const auto& sku : GetRewards(roomNumber, bingoNumber)) {
            auto& amount = amounts[SkuExtensions::GetSkuId(sku)];
            // Multiplies in 64 bits, because 50,000 times 50,000 is 2,500,000,000 and wouldn't fit
            // an int. The result is then capped at 2,147,483,647 before it is added.
            const auto more = std::int64_t{SkuExtensions::GetAmount(sku)} * count;
            amount = SkuExtensions::Sum(
                amount, static_cast<int>(std::min<std::int64_t>(more, std::numeric_limits<int>::max())));
        }
    }
    return SkuExtensions::ToCollection(amounts, {}).Skus;
}

std::vector<SkuItemDataModel> BingoRewardsService::GetRoundCompletionRewards(int roomNumber) const {
    return _configs->GetConfig(roomNumber)->Bcs.BaseRoundCompletionRewards.value_or(std::vector<SkuItemDataModel>());
}

}  // namespace Kavo::Features::Room
