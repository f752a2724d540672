/*
 * Declares the card of a round and the lock that covers it against input. The card owns its model,
 * cells and lock, but holds its view by a handle, and the lock holds the same view to reach the
 * blocker. Readers get references to the card's own collections, which change as the round goes on
 * and are emptied of cells by Dispose.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"

namespace Kavo::Bingo::BingoCards {

class CardLockComponent final : public ICardLockComponent {
public:
    explicit CardLockComponent(Handle<ICardView> cardView);
    bool IsLocked() const override { return _lockCount > 0; }
    void Lock() override;
    void Unlock() override;
    void Dispose() override;

private:
    void ShowBlocker(bool isShown);

    Handle<ICardView> _cardView;
    // Never below 0; the blocker is shown while it is above 0.
    int _lockCount = 0;
};

class BingoCard final : public Object, public IBingoCard {
public:
    // Throws ArgumentError if the view has too few cells, or a number occurs twice.
    BingoCard(Handle<ICardView> view, BingoCardModel model);
    void Created() override;

    Event<Ref<IBingoCard>>& Deactivated() override { return _deactivated; }
    Event<>& ModsUpdated() override { return _modsUpdated; }
    Handle<ICardView> View() const override { return _view; }
    ICardLockComponent& LockComponent() override { return _lockComponent; }
    const std::vector<Ref<ICardCell>>& Cells() const override { return _cells; }
    const OrderedMap<int, Ref<ICardCell>>& CellsByNumbers() const override { return _cellsByNumbers; }
    const OrderedMap<int, Ref<ICardCell>>& CellsByIndexes() const override { return _cellsByIndexes; }
    bool IsActive() const override { return _isActive; }
    int Id() const override { return _model.CardId; }
    int ColumnsCount() const override { return _model.ColumnsCount; }
    int RowsCount() const override { return _model.RowsCount; }
    const std::vector<Ref<CellModifierModel>>& Mods() const override { return _model.Mods; }
    int BingoCount() const override { return _bingoCount; }
    int MaxBingoCount() const override { return _model.MaxBingoCount; }
    const OrderedSet<BingoPattern>& CompletedBingoPatterns() const override { return _completedBingoPatterns; }
    void Activate() override;
    void Deactivate() override;
    void DeactivateCells() override;
    void CallCell(int cellNumber) override;
    const std::vector<Ref<CellModifierModel>>& UpdateMods(
        const std::vector<Ref<CellModifierModel>>& modifiers) override;
    void CompleteBingoPatterns(const std::vector<BingoPattern>& patterns) override;
    void Dispose() override;

private:
    // Must stay before _lockComponent: members are initialised in this order, and the constructor
    // copies the view here before moving it into the lock.
    Handle<ICardView> _view;
    BingoCardModel _model;
    CardLockComponent _lockComponent;
    std::vector<Ref<ICardCell>> _cells;
    // Holds the same cells as _cells, by the number that is called. Created fills all three
    // together, and Dispose empties them together.
    OrderedMap<int, Ref<ICardCell>> _cellsByNumbers;
    OrderedMap<int, Ref<ICardCell>> _cellsByIndexes;
    // Has no duplicates, so it may be smaller than _bingoCount.
    OrderedSet<BingoPattern> _completedBingoPatterns;
    int _bingoCount = 0;
    // False until Activate, and false again after the last bingo.
    bool _isActive = false;
    Event<Ref<IBingoCard>> _deactivated;
    Event<> _modsUpdated;
};

}  // namespace Kavo::Bingo::BingoCards
