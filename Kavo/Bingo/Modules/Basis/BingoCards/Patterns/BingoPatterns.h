#pragma once

#include "Kavo/Bingo/Common/BingoPattern.h"
#include "Kavo/Features/RoomProgression/Api/RoomModulesDataModel.h"

namespace Kavo::Bingo::BingoCards {

using Features::RoomProgression::BingoPatternDtoType;
using BingoPatternList = std::vector<BingoPattern>;

// Gives the patterns of the 5 by 5 card for the kinds that room settings name.
class IBingoPatternsProvider {
public:
    virtual ~IBingoPatternsProvider() = default;
    // Returns the patterns in the order of their kinds. Kinds without fixed patterns, such as paths, add none.
    virtual BingoPatternList GetPatternsById(const std::vector<BingoPatternDtoType>& patternIds) const = 0;
};

class BingoPatternsProvider final : public Object, public IBingoPatternsProvider {
public:
    BingoPatternList GetPatternsById(const std::vector<BingoPatternDtoType>& patternIds) const override;
};

enum class BingoPatternProviderPriority : std::int32_t { Default, SearchIt, Path };

// Gives each card of a round its patterns. Of several providers in a room the one with the highest priority serves.
class IBingoPatternProvider {
public:
    virtual ~IBingoPatternProvider() = default;
    virtual BingoPatternProviderPriority Priority() const = 0;
    virtual OrderedMap<int, BingoPatternList> GetPatterns(const std::vector<int>& cardIds) const = 0;
};

}  // namespace Kavo::Bingo::BingoCards
