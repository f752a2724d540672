#include "Backend/BoardDealer.h"

#include <algorithm>

#include "Backend/RoundDealer.h"

namespace Backend {

namespace {

constexpr int Columns = 5;
constexpr int CellCount = 25;

bool IsCalled(const DealtRound& round, const DealtCell& cell) {
    return std::ranges::find(round.Balls.Sequence, cell.Number) != round.Balls.Sequence.end();
}

// Daubs the cells of the way for which no ball comes, so that the balls for its other cells can complete it.
void Open(const DealtRound& round, DealtCard& card, const std::vector<int>& way) {
    for (const int index : way) {
        auto& cell = card.Cells[static_cast<std::size_t>(index)];
        cell.IsPredaubed = cell.IsPredaubed || !IsCalled(round, cell);
    }
}

// Whether each way to win has a cell that waits for a ball. If not, a card would be won before the first ball.
bool NeedBalls(const DealtRound& round, const std::vector<std::vector<int>>& ways) {
    return std::ranges::all_of(round.Cards, [&](const auto& card) {
        return std::ranges::all_of(ways, [&](const auto& way) {
            return std::ranges::any_of(way, [&](int index) {
                const auto& cell = card.Cells[static_cast<std::size_t>(index)];
                return !cell.IsPredaubed && IsCalled(round, cell);
            });
        });
    });
}

// The cells of each way to win a card.
std::vector<std::vector<int>> WaysOf(Board board) {
    std::vector<std::vector<int>> ways;
    auto add = [&](int first, int step, int count = Columns) {
        auto& way = ways.emplace_back();
        for (int i = 0; i < count; i++) {
            way.push_back(first + i * step);
        }
    };
    for (int i = 0; i < Columns && (board == Board::Row || board == Board::Column); i++) {
        add(board == Board::Row ? i * Columns : i, board == Board::Row ? 1 : Columns);
    }
    if (board == Board::Diagonal) {
        add(0, Columns + 1);
        add(Columns - 1, Columns - 1);
    } else if (board == Board::FourCorners) {
        ways = {{0, Columns - 1, CellCount - Columns, CellCount - 1}};
    } else if (board == Board::Blackout) {
        add(0, 1, CellCount);
    }
    return ways;
}

struct PathBoard {
    DealtPath Path;
    // A card is won by the cells of any of these.
    std::vector<std::vector<int>> Ways;
};

PathBoard BoardOf(Board board) {
    switch (board) {
        case Board::PathColumn:
            return {{1, {{0, {20}}, {2, {22}}, {4, {24}}}},
                    {{0, 5, 10, 15, 20}, {2, 7, 12, 17, 22}, {4, 9, 14, 19, 24}}};
        case Board::PathOneToOne:
            return {{1, {{5, {9}}, {15, {19}}}}, {{5, 6, 7, 8, 9}, {15, 16, 17, 18, 19}}};
        case Board::PathOneToX:
            return {{2, {{12, {0, 4, 20, 24}}}}, {{12, 7, 2, 1, 0, 3, 4}, {12, 17, 22, 21, 20, 23, 24}}};
        default:
            return {{1, {{20, {12}}, {24, {12}}}}, {{20, 21, 22, 23, 24, 17, 12}}};
    }
}

// Hides each thing below two cells side by side. The player has to be able to daub one of them, because a thing that
// lies open from the start is never found.
std::vector<DealtItem> Hide(const DealtRound& round, const DealtCard& card, std::size_t count, Random& random) {
    static constexpr const char* types[] = {"Shell", "Crab", "Fish", "Anchor", "Chest"};
    const auto isDaubed = [&](int index) {
        const auto& cell = card.Cells[static_cast<std::size_t>(index)];
        return !cell.IsPredaubed && IsCalled(round, cell);
    };
    std::vector<int> free;
    for (int cell = 0; cell < CellCount; cell++) {
        free.push_back(cell);
    }
    std::vector<DealtItem> items;
    while (items.size() < count) {
        const int first = random.Next(CellCount);
        const bool isFree = std::ranges::find(free, first) != free.end() && first % Columns != Columns - 1 &&
                            std::ranges::find(free, first + 1) != free.end();
        if (!isFree || (!isDaubed(first) && !isDaubed(first + 1))) {
            continue;
        }
        std::erase_if(free, [&](int cell) { return cell == first || cell == first + 1; });
        items.push_back({{first, first + 1}, types[items.size()]});
    }
    return items;
}

}  // namespace

bool DealBoard(Board board, DealtRound& round, Random& random) {
    if (board == Board::Classic) {
        return true;
    }
    if (auto ways = WaysOf(board); !ways.empty()) {
        if (!NeedBalls(round, ways)) {
            return false;
        }
        for (auto& card : round.Cards) {
            Open(round, card, *std::ranges::min_element(ways, {}, [&](const auto& way) {
                     return std::ranges::count_if(
                         way, [&](int cell) { return !IsCalled(round, card.Cells[static_cast<std::size_t>(cell)]); });
                 }));
        }
        return true;
    }
    if (board == Board::SearchIt) {
        round.SearchIt = DealtSearchIt{.TargetAmount = 2};
        for (auto& card : round.Cards) {
            auto items = Hide(round, card, 4, random);
            Open(round, card, items[0].CellIndexes);
            Open(round, card, items[1].CellIndexes);
            round.SearchIt->ItemsPerCard.push_back(std::move(items));
        }
        return true;
    }
    auto path = BoardOf(board);
    for (auto& card : round.Cards) {
        // A character can only leave a cell that is daubed.
        for (const auto& character : path.Path.Characters) {
            card.Cells[static_cast<std::size_t>(character.Start)].IsPredaubed = true;
        }
    }
    if (!NeedBalls(round, path.Ways)) {
        return false;
    }
    for (auto& card : round.Cards) {
        Open(round, card, path.Ways[static_cast<std::size_t>(random.Next(static_cast<int>(path.Ways.size())))]);
    }
    round.Path = std::move(path.Path);
    return true;
}

}  // namespace Backend
