#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"

namespace Kavo::Bingo::Path {

inline constexpr int Rows = 5;
inline constexpr int Columns = 5;
inline constexpr int CellCount = Rows * Columns;

// A set of a card's cells, by index. It is kept as a single number, because planning a shot of the cannon searches the
// card for paths many thousand times.
class CellSet {
public:
    constexpr CellSet() = default;
    CellSet(std::initializer_list<int> cells) {
        for (const int cell : cells) {
            Add(cell);
        }
    }
    static constexpr CellSet FromBits(std::uint32_t bits) {
        CellSet set;
        set._bits = bits & AllBits;
        return set;
    }
    static constexpr CellSet All() { return FromBits(AllBits); }
    static CellSet DaubedOf(const BingoCards::IBingoCard& card);

    static bool IsCell(int index) { return index >= 0 && index < CellCount; }
    bool Contains(int cell) const { return IsCell(cell) && (_bits >> cell & 1) != 0; }
    void Add(int cell) { _bits |= BitOf(cell); }
    CellSet With(int cell) const { return FromBits(_bits | BitOf(cell)); }
    CellSet Without(int cell) const { return FromBits(_bits & ~BitOf(cell)); }
    // Returns these cells and all cells beside them.
    CellSet Spread() const {
        constexpr std::uint32_t firstColumn = 0x108421;
        return FromBits(_bits | _bits << Columns | _bits >> Columns | (_bits & ~(firstColumn << (Columns - 1))) << 1 |
                        (_bits & ~firstColumn) >> 1);
    }
    std::vector<int> Indexes() const;

    friend CellSet operator&(CellSet a, CellSet b) { return FromBits(a._bits & b._bits); }
    friend CellSet operator|(CellSet a, CellSet b) { return FromBits(a._bits | b._bits); }
    friend CellSet operator-(CellSet a, CellSet b) { return FromBits(a._bits & ~b._bits); }
    bool operator==(const CellSet&) const = default;

private:
    static constexpr std::uint32_t AllBits = (1u << CellCount) - 1;
    static std::uint32_t BitOf(int cell) { return IsCell(cell) ? 1u << cell : 0; }

    std::uint32_t _bits = 0;
};

// Returns the cells above, below, to the left and to the right, as far as the card has them.
std::vector<int> NeighboursOf(int cell);

}  // namespace Kavo::Bingo::Path
