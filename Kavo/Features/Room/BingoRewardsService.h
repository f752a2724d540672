/*
 * Answers what a room pays by looking it up in the room configurations. It holds nothing but the
 * configs service, so each call reads the configuration anew and no reward is remembered between
 * calls.
 */
#pragma once

#include "Kavo/Features/Room/IBingoRewardsService.h"
#include "Kavo/Features/Room/IRoomConfigsService.h"

namespace Kavo::Features::Room {

class BingoRewardsService final : public Object, public IBingoRewardsService {
public:
    explicit BingoRewardsService(Ref<IRoomConfigsService> configs) : _configs(std::move(configs)) {}
    std::vector<SkuItemDataModel> GetRewards(int roomNumber, int bingoNumber) const override;
    std::vector<SkuItemDataModel> GetRewards(int roomNumber, int uniqueBingoCount, int extraBingoCount) const override;
    std::vector<SkuItemDataModel> GetRoundCompletionRewards(int roomNumber) const override;

private:
    Ref<IRoomConfigsService> _configs;
};

}  // namespace Kavo::Features::Room
