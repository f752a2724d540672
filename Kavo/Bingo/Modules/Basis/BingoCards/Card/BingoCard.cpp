/*
 * Keeps the state of one card during a round: its cells, its modifiers, its bingos and whether it
 * takes part. Created pairs the model's cells with the cells of the view, so the view must have
 * been given its cells before. Calls reach a cell only between Activate and Deactivate, and the
 * last allowed bingo deactivates the card by itself. A counted lock covers the card against input,
 * apart from that state. The free functions at the end only read cards.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/BingoCard.h"

#include "Kavo/Bingo/Modules/Basis/BingoCards/Cell/CardCell.h"

namespace Kavo::Bingo::BingoCards {

CardLockComponent::CardLockComponent(Handle<ICardView> cardView) : _cardView(std::move(cardView)) {
    ShowBlocker(false);
}

void CardLockComponent::Lock() {
    // Only the first lock shows the blocker. After Lock, Lock, Unlock the count is 1, so the
    // blocker stays until one more Unlock.
    if (_lockCount++ == 0) {
        ShowBlocker(true);
    }
}

void CardLockComponent::Unlock() {
    // An Unlock without a Lock is ignored. A negative count would make the next Lock miss the step
    // from 0 and show no blocker.
    if (_lockCount > 0 && --_lockCount == 0) {
        ShowBlocker(false);
    }
}

void CardLockComponent::Dispose() {
    _lockCount = 0;
    ShowBlocker(false);
}

void CardLockComponent::ShowBlocker(bool isShown) {
    // A card may be disposed after its view.
    if (_cardView) {
        _cardView->Layout()->InputBlockerOverlay()->SetActive(isShown);
    }
}

BingoCard::BingoCard(Handle<ICardView> view, BingoCardModel model)
    : _view(view), _model(std::move(model)), _lockComponent(std::move(view)) {}

void BingoCard::Created() {
    Object::Created();
    const auto& views = _view->CellsViews();
    // Spare views are allowed and stay unused; a missing one would be read past the end of the
    // list below.
    if (views.size() < _model.Cells.size()) {
        throw ArgumentError("view", "The card's view has too few cells");
    }
    for (std::size_t i = 0; i < _model.Cells.size(); i++) {
        auto index = static_cast<int>(i);
        std::vector<Ref<CellModifierModel>> modifiers;
        // A modifier belongs to the cell whose position in the model equals its Index. One whose
        // Index fits no cell stays in Mods without reaching a cell.
        std::ranges::copy_if(_model.Mods, std::back_inserter(modifiers),
                             [&](const auto& modifier) { return modifier->Index == index; });
        const auto& cell = _model.Cells[i];
        Ref<ICardCell> made = Make<CardCell>(CardCellModel{.CardId = _model.CardId,
                                                           .Index = index,
                                                           .Number = cell.Number,
                                                           .IsPredaubed = cell.IsPredaubed,
                                                           .Modifiers = std::move(modifiers)},
                                             views[i]);
        _cells.push_back(made);
        // CallCell finds a cell by its number alone, so a second cell with that number could never
        // be called.
        if (!_cellsByNumbers.emplace(cell.Number, made).second) {
            throw ArgumentError("model", "Card " + std::to_string(_model.CardId) + " has the number " +
                                             std::to_string(cell.Number) + " twice");
        }
        _cellsByIndexes.emplace(index, std::move(made));
    }
}

void BingoCard::Activate() {
    if (_isActive) {
        ErrorHandler::Report(Errors::Bingo::BingoCards::CardActivatedTwiceWarning,
                             Text::Format("Try activate card twice. Cell: {0}.", Id()));
        return;
    }
    _isActive = true;
    for (const auto& cell : _cells) {
        cell->Activate();
    }
}

void BingoCard::Deactivate() {
    // The flag is cleared before the event is raised, so a listener sees an inactive card, and a
    // repeated call raises nothing.
    if (std::exchange(_isActive, false)) {
        DeactivateCells();
        _deactivated.Raise(Self(this));
    }
}

// Stops the cells without touching _isActive or raising Deactivated.
void BingoCard::DeactivateCells() {
    for (const auto& cell : _cells) {
        cell->Deactivate();
    }
}

void BingoCard::CallCell(int cellNumber) {
    auto found = _cellsByNumbers.find(cellNumber);
    if (_isActive && found != _cellsByNumbers.end()) {
        found->second->SetCalled(true);
    }
}

const std::vector<Ref<CellModifierModel>>& BingoCard::UpdateMods(const std::vector<Ref<CellModifierModel>>& modifiers) {
    for (const auto& modifier : modifiers) {
        // Compares references, not contents: an equal modifier in another object is added as well.
        // The cells aren't changed here, and the event is raised even if nothing was new.
        if (std::ranges::find(_model.Mods, modifier) == _model.Mods.end()) {
            _model.Mods.push_back(modifier);
        }
    }
    _modsUpdated.Raise();
    return _model.Mods;
}

void BingoCard::CompleteBingoPatterns(const std::vector<BingoPattern>& patterns) {
    // Bingos beyond the maximum are dropped. With 2 of 3 made and two patterns given, 1 remains,
    // so only the first pattern is taken.
    auto taken = std::min<int>(std::max(0, RemainingBingoCount()), static_cast<int>(patterns.size()));
    if (taken == 0) {
        return;
    }
    _completedBingoPatterns.insert(patterns.begin(), patterns.begin() + taken);
    // Counts what was taken, not the size of the set, so a pattern equal to an earlier one still
    // counts as a bingo.
    _bingoCount += taken;
    if (_bingoCount >= MaxBingoCount()) {
        Deactivate();
    }
}

void BingoCard::Dispose() {
    // The list is emptied before its cells are disposed, so a second Dispose finds none.
    for (const auto& cell : std::exchange(_cells, {})) {
        cell->Dispose();
    }
    _cellsByNumbers.clear();
    _cellsByIndexes.clear();
    _lockComponent.Dispose();
}

std::vector<int> GetCalledNumbers(const IBingoCard& card) {
    std::vector<int> numbers;
    for (const auto& cell : card.Cells()) {
        // A cell daubed in advance counts only once its number has been called.
        if (cell->IsCalled() && cell->DaubState().IsDaubed) {
            numbers.push_back(cell->Number());
        }
    }
    return numbers;
}

std::set<int> GetCellIndexesByDaubState(const IBingoCard& card, bool daubed) {
    std::set<int> indexes;
    for (const auto& cell : card.Cells()) {
        if (IsDaubed(*cell) == daubed) {
            indexes.insert(cell->Index());
        }
    }
    return indexes;
}

bool HasAnyBingo(const BingoCardList& cards) {
    return std::ranges::any_of(cards, [](const auto& card) { return card->BingoCount() > 0; });
}

int GetTotalBingoCount(const BingoCardList& cards) {
    int total = 0;
    for (const auto& card : cards) {
        total += card->BingoCount();
    }
    return total;
}

}  // namespace Kavo::Bingo::BingoCards
