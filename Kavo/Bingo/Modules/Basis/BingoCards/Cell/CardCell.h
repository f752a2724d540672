/*
 * Joins the state of a cell, CardCellModel, with the view that shows it. Most calls of CardCell
 * only read or write the model; the text and the active state also go to the view.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Cell/ICardCell.h"

namespace Kavo::Bingo::BingoCards {

// The state of one cell.
struct CardCellModel {
    int CardId = 0;
    int Index = 0;
    int Number = 0;
    bool IsPredaubed = false;
    std::vector<Ref<CellModifierModel>> Modifiers;
    bool IsCalled = false;
    bool IsActive = false;
    // Computed from IsPredaubed, so it has to be declared after it. Setting IsPredaubed on a
    // finished model doesn't change the daub state any more.
    BingoCards::DaubState DaubState = IsPredaubed ? BingoCards::DaubState::Predaubed() : BingoCards::DaubState();
};

class CardCell final : public Object, public ICardCell {
public:
    CardCell(CardCellModel model, Handle<ICardCellView> view) : _model(std::move(model)), _view(std::move(view)) {}
    void Created() override;

    Event<Ref<ICardCell>>& Clicked() override { return _clicked; }
    // Null after Dispose().
    Handle<ICardCellView> View() const override { return _view; }
    const std::vector<Ref<CellModifierModel>>& Modifiers() const override { return _model.Modifiers; }
    int Number() const override { return _model.Number; }
    int Index() const override { return _model.Index; }
    // Changes only the number kept here; the view stays where it is.
    void SetIndex(int index) override { _model.Index = index; }
    BingoCards::DaubState DaubState() const override { return _model.DaubState; }
    // Sets the state without the checks of Daub().
    void SetDaubState(BingoCards::DaubState state) override { _model.DaubState = state; }
    int CardId() const override { return _model.CardId; }
    bool IsCalled() const override { return _model.IsCalled; }
    void SetCalled(bool isCalled) override { _model.IsCalled = isCalled; }
    bool IsActive() const override { return _model.IsActive; }
    // Reads the source of the daub, not the model's flag of the same name. A forced daub with
    // another source therefore turns this to false.
    bool IsPredaubed() const override { return _model.DaubState.DaubSource == DaubSource::Predaubed; }
    // Needs a live view, unlike SetActive(), which checks for one.
    void SetText(const std::string& text) override { _view->SetText(text); }
    void Activate() override { SetActive(true); }
    void Deactivate() override { SetActive(false); }
    bool Daub(DaubSource source, bool force) override;
    bool TryToAddMod(const Ref<CellModifierModel>& modifier) override;
    bool IsModifierActive(ModifierType type) const override;
    void Dispose() override;

private:
    void SetActive(bool isActive);
    void OnViewClicked() { _clicked.Raise(Self(this)); }

    CardCellModel _model;
    Handle<ICardCellView> _view;
    Event<Ref<ICardCell>> _clicked;
    // Held from Created() to Dispose(); resetting it stops the clicks.
    Subscription _viewClicked;
};

}  // namespace Kavo::Bingo::BingoCards
