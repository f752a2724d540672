#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Cell/ICardCellView.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/DaubSource.h"

namespace Kavo::Bingo::BingoCards {

// A cell of a card: its number, whether that was called, who daubed it, and what lies on it.
class ICardCell {
public:
    virtual ~ICardCell() = default;
    virtual Event<Ref<ICardCell>>& Clicked() = 0;
    virtual Handle<ICardCellView> View() const = 0;
    virtual const std::vector<Ref<CellModifierModel>>& Modifiers() const = 0;
    virtual int Number() const = 0;
    virtual int Index() const = 0;
    virtual void SetIndex(int index) = 0;
    virtual BingoCards::DaubState DaubState() const = 0;
    virtual void SetDaubState(BingoCards::DaubState state) = 0;
    virtual int CardId() const = 0;
    // Whether the number was called while the card was active.
    virtual bool IsCalled() const = 0;
    virtual void SetCalled(bool isCalled) = 0;
    virtual bool IsActive() const = 0;
    // False again after a forced daub.
    virtual bool IsPredaubed() const = 0;
    virtual void SetText(const std::string& text) = 0;
    virtual void Activate() = 0;
    virtual void Deactivate() = 0;
    // Without `force` only a called cell that isn't daubed yet takes the daub. Returns whether the cell took it.
    virtual bool Daub(DaubSource source, bool force) = 0;
    // Adds the modifier unless the cell has one of its type. Returns whether it was added.
    virtual bool TryToAddMod(const Ref<CellModifierModel>& modifier) = 0;
    virtual bool IsModifierActive(ModifierType type) const = 0;
    virtual void Dispose() = 0;
};

inline bool IsDaubed(const ICardCell& cell) {
    return cell.IsPredaubed() || cell.DaubState().IsValidDaubed;
}

}  // namespace Kavo::Bingo::BingoCards
