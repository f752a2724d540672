#pragma once

#include <set>

#include "Kavo/Bingo/Common/BingoPattern.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/ICardView.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Cell/ICardCell.h"

namespace Kavo::Bingo::BingoCards {

// Keeps the player from tapping a card as long as anybody holds it locked.
class ICardLockComponent {
public:
    virtual ~ICardLockComponent() = default;
    virtual bool IsLocked() const = 0;
    virtual void Lock() = 0;
    // Does nothing if the card isn't locked.
    virtual void Unlock() = 0;
    virtual void Dispose() = 0;
};

// A card of the round: its cells, and the bingos it has won of those it can win. It takes calls while it is active, and
// deactivates itself with its last bingo.
class IBingoCard {
public:
    virtual ~IBingoCard() = default;
    virtual Event<Ref<IBingoCard>>& Deactivated() = 0;
    virtual Event<>& ModsUpdated() = 0;
    virtual Handle<ICardView> View() const = 0;
    virtual ICardLockComponent& LockComponent() = 0;
    // Ordered by index; five cells make a row.
    virtual const std::vector<Ref<ICardCell>>& Cells() const = 0;
    virtual const OrderedMap<int, Ref<ICardCell>>& CellsByNumbers() const = 0;
    virtual const OrderedMap<int, Ref<ICardCell>>& CellsByIndexes() const = 0;
    virtual bool IsActive() const = 0;
    virtual int Id() const = 0;
    virtual int ColumnsCount() const = 0;
    virtual int RowsCount() const = 0;
    virtual const std::vector<Ref<CellModifierModel>>& Mods() const = 0;
    virtual int BingoCount() const = 0;
    virtual int MaxBingoCount() const = 0;
    int RemainingBingoCount() const { return MaxBingoCount() - BingoCount(); }
    bool IsMultiBingoAllowed() const { return MaxBingoCount() > 1; }
    virtual const OrderedSet<BingoPattern>& CompletedBingoPatterns() const = 0;
    virtual void Activate() = 0;
    virtual void Deactivate() = 0;
    // Leaves the card itself active.
    virtual void DeactivateCells() = 0;
    // Marks the cell with this number as called, but doesn't daub it.
    virtual void CallCell(int cellNumber) = 0;
    // Adds the modifiers to the card's list, not to its cells, and returns the whole list.
    virtual const std::vector<Ref<CellModifierModel>>& UpdateMods(
        const std::vector<Ref<CellModifierModel>>& modifiers) = 0;
    // Counts only as many patterns as the card can still win. A pattern that was completed before counts again.
    virtual void CompleteBingoPatterns(const std::vector<BingoPattern>& patterns) = 0;
    virtual void Dispose() = 0;
};

using BingoCardList = std::vector<Ref<IBingoCard>>;

// Queries over cards and their cells.
std::vector<int> GetCalledNumbers(const IBingoCard& card);
std::set<int> GetCellIndexesByDaubState(const IBingoCard& card, bool daubed);
inline std::set<int> GetDaubedCellIndexes(const IBingoCard& card) {
    return GetCellIndexesByDaubState(card, true);
}
inline std::set<int> GetUndaubedCellIndexes(const IBingoCard& card) {
    return GetCellIndexesByDaubState(card, false);
}
bool HasAnyBingo(const BingoCardList& cards);
int GetTotalBingoCount(const BingoCardList& cards);

}  // namespace Kavo::Bingo::BingoCards
