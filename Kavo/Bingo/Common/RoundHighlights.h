/*
 * Pairs a kind of round highlight with the rewards for it.
 */
#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuCollectionDto.h"

namespace Kavo::Bingo {

// The values count from 0 in this order, so a new one in the middle would renumber those behind
// it.
enum class RoundHighlightType : std::int32_t { Undefined, FirstBingo, MostDaubs, MostBingo };
BOOST_DESCRIBE_ENUM(RoundHighlightType, Undefined, FirstBingo, MostDaubs, MostBingo)

struct RoundHighlightDataModel {
    RoundHighlightType HighlightType = RoundHighlightType::Undefined;
    SkuCollectionDto Rewards;
};

}  // namespace Kavo::Bingo
