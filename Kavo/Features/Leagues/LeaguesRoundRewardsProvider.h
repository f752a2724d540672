#pragma once

#include "Kavo/Features/Room/IRoundRewardsProvider.h"

namespace Kavo::Features::Leagues {

// Adds the league points of the round that was scored last to its results, until that round is completed. The summary
// shows the points before the multiplier, and the multiplier beside them.
class LeaguesRoundRewardsProvider final : public Object, public Room::IRoundRewardsProvider {
public:
    std::vector<SkuItemDataModel> GetRewards() override;
    OrderedMap<SkuId, int> GetMultipliers(int roundModeId) override;

    void SetScore(std::int64_t points, std::int64_t modeMultiplier, int modeId);
    void Clear() { SetScore(0, 0, 0); }

private:
    int _points = 0;  // 0 if there are more than a reward can hold
    int _modeMultiplier = 0;
    int _modeId = 0;
};

}  // namespace Kavo::Features::Leagues
