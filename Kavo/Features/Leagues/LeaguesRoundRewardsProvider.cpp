/*
 * Keeps the score of one round and hands it out as a token reward and a matching multiplier.
 */
#include "Kavo/Features/Leagues/LeaguesRoundRewardsProvider.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::Leagues {

std::vector<SkuItemDataModel> LeaguesRoundRewardsProvider::GetRewards() {
    return _points > 0 ? std::vector{SkuExtensions::Create(SkuId::LeaguesToken, _points)}
                       : std::vector<SkuItemDataModel>();
}

OrderedMap<SkuId, int> LeaguesRoundRewardsProvider::GetMultipliers(int roundModeId) {
    OrderedMap<SkuId, int> multipliers;
    if (roundModeId == _modeId && _modeMultiplier > 0 && _points > 0) {
        multipliers[SkuId::LeaguesToken] = _modeMultiplier;
    }
    return multipliers;
}

void LeaguesRoundRewardsProvider::SetScore(std::int64_t points, std::int64_t modeMultiplier, int modeId) {
    // Values outside the range become 0, which the getters take as nothing to show. The smallest
    // multiplier is 2, as a factor of 1 changes nothing. 3,000,000,000 points don't fit an int, so
    // neither they nor their multiplier appear.
    const auto within = [](std::int64_t value, std::int64_t smallest) {
        return value >= smallest && value <= std::numeric_limits<int>::max() ? static_cast<int>(value) : 0;
    };
    _points = within(points, 1);
    _modeMultiplier = within(modeMultiplier, 2);
    _modeId = modeId;
}

}  // namespace Kavo::Features::Leagues
