/*
 * Keeps the state of a cell in its model and passes on to the view what has to be seen there.
 * Created() connects the two, and Dispose() separates them again; between them, taps on the view
 * are raised as clicks of the cell.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Cell/CardCell.h"

namespace Kavo::Bingo::BingoCards {

void CardCell::Created() {
    Object::Created();
    _viewClicked = _view->Clicked().Subscribe(this, &CardCell::OnViewClicked);
    SetText(std::to_string(_model.Number));
    _view->EnableNumberStroke(!_model.Modifiers.empty());
}

void CardCell::SetActive(bool isActive) {
    _model.IsActive = isActive;
    // A cell may be disposed after its view.
    if (_view) {
        _view->SetTappable(isActive);
    }
}

bool CardCell::Daub(DaubSource source, bool force) {
    // An uncalled or already daubed cell is refused. Force skips both checks, so it can also
    // replace the source of an earlier daub.
    if (!force && (!_model.IsCalled || _model.DaubState.IsDaubed)) {
        return false;
    }
    _model.DaubState = {true, true, source};
    return true;
}

bool CardCell::TryToAddMod(const Ref<CellModifierModel>& modifier) {
    // One modifier of a type is the limit, whatever its state. Only the model changes here, not
    // the view.
    if (std::ranges::any_of(_model.Modifiers, [&](const auto& there) { return there->Type == modifier->Type; })) {
        return false;
    }
    _model.Modifiers.push_back(modifier);
    return true;
}

bool CardCell::IsModifierActive(ModifierType type) const {
    return std::ranges::any_of(_model.Modifiers, [&](const auto& modifier) {
        return modifier->Type == type && modifier->State == CellModState::Active;
    });
}

void CardCell::Dispose() {
    // Must come before the view is let go, as it also makes the view untappable.
    Deactivate();
    _viewClicked.Reset();
    _view = nullptr;
}

}  // namespace Kavo::Bingo::BingoCards
