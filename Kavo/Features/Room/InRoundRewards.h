#pragma once

#include "Kavo/Core/SkuSystem/SkuId.h"

namespace Kavo::Features::Room {

enum class InRoundRewardSource : std::int32_t { Bingos, Daubs, Gacha, Character };
BOOST_DESCRIBE_ENUM(InRoundRewardSource, Bingos, Daubs, Gacha, Character)

// What one source granted in a round; the index is that source's own count of its grants.
struct InRoundRewardGroup {
    InRoundRewardSource Source = InRoundRewardSource::Bingos;
    int SourceIndex = 0;
    OrderedMap<SkuId, int> Amounts;
};

}  // namespace Kavo::Features::Room
