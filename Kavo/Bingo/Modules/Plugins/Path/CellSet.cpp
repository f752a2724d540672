/*
 * Collects a card's daubed cells into a set, lists a set's cells in ascending order, and finds the
 * cells beside a given one. Indexes run from 0 to 24, row by row, so cells above and below are
 * Columns apart.
 */
#include "Kavo/Bingo/Modules/Plugins/Path/CellSet.h"

namespace Kavo::Bingo::Path {

CellSet CellSet::DaubedOf(const BingoCards::IBingoCard& card) {
    CellSet daubed;
    for (const auto& cell : card.Cells()) {
        if (IsDaubed(*cell)) {
            daubed.Add(cell->Index());
        }
    }
    return daubed;
}

std::vector<int> CellSet::Indexes() const {
    std::vector<int> indexes;
    for (int cell = 0; cell < CellCount; cell++) {
        if (Contains(cell)) {
            indexes.push_back(cell);
        }
    }
    return indexes;
}

std::vector<int> NeighboursOf(int cell) {
    std::vector<int> neighbours;
    if (!CellSet::IsCell(cell)) {
        return neighbours;
    }
    if (cell >= Columns) {
        neighbours.push_back(cell - Columns);
    }
    if (cell < CellCount - Columns) {
        neighbours.push_back(cell + Columns);
    }
    // Cell 5 begins a row, as 5 % 5 is 0. Without this test cell 4, at the end of the row above,
    // would count as its neighbour.
    if (cell % Columns != 0) {
        neighbours.push_back(cell - 1);
    }
    if (cell % Columns != Columns - 1) {
        neighbours.push_back(cell + 1);
    }
    return neighbours;
}

}  // namespace Kavo::Bingo::Path
