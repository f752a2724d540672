/*
 * Builds a table of the fixed patterns for each kind on first use and then answers requests by
 * joining the lists of the kinds asked for. Cells are numbered row by row, so an index is row * 5
 * + column.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/BingoPatterns.h"

#include <numeric>

namespace Kavo::Bingo::BingoCards {

static constexpr int Side = 5;

// `count` cells from `first`, `step` apart.
static BingoPattern Line(int first, int step, int priority, int count = Side) {
    std::vector<int> indexes(static_cast<std::size_t>(count));
    for (int& index : indexes) {
        index = std::exchange(first, first + step);
    }
    return {std::move(indexes), priority};
}

static const std::unordered_map<BingoPatternDtoType, BingoPatternList>& PatternTable() {
    static const auto table = [] {
        using Kind = BingoPatternDtoType;
        std::unordered_map<Kind, BingoPatternList> made;
        for (int i = 0; i < Side; i++) {
            // Row 2 is 10, 11, 12, 13, 14, and column 2 is 2, 7, 12, 17, 22.
            made[Kind::Row].push_back(Line(i * Side, 1, 1));
            made[Kind::Column].push_back(Line(i, Side, 2));
        }
        // The diagonals are 0, 6, 12, 18, 24 and 4, 8, 12, 16, 20.
        made[Kind::Diagonal] = {Line(0, Side + 1, 3), Line(Side - 1, Side - 1, 3)};
        made[Kind::FourCorners] = {BingoPattern({0, 4, 20, 24}, 4)};
        made[Kind::Blackout] = {Line(0, 1, 5, Side * Side)};
        // Classic joins 5 rows, 5 columns, 2 diagonals and the corners, 13 patterns in all. These
        // lists must be filled before this loop copies them.
        for (auto kind : {Kind::Row, Kind::Column, Kind::Diagonal, Kind::FourCorners}) {
            auto& classic = made[Kind::Classic];
            classic.insert(classic.end(), made[kind].begin(), made[kind].end());
        }
        return made;
    }();
    return table;
}

BingoPatternList BingoPatternsProvider::GetPatternsById(const std::vector<BingoPatternDtoType>& patternIds) const {
    BingoPatternList patterns;
    for (auto id : patternIds) {
        if (auto found = PatternTable().find(id); found != PatternTable().end()) {
            patterns.insert(patterns.end(), found->second.begin(), found->second.end());
        }
    }
    return patterns;
}

}  // namespace Kavo::Bingo::BingoCards
