#pragma once

#include "Engine/UI/Label.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/CardModels.h"

namespace Kavo::Bingo::BingoCards {

// The icon of a modifier.
class IModifierView {
public:
    virtual ~IModifierView() = default;
    virtual Handle<RectTransform> ModifierTransform() const = 0;
    virtual void SetType(ModifierType type) = 0;
};

// The mark of a daubed cell. Its picture tells how many bingos the card has: one to three.
class IRegularDauberView {
public:
    virtual ~IRegularDauberView() = default;
    virtual Handle<RectTransform> DauberTransform() const = 0;
    virtual Task<> PlayShowAnimationAsync(int bingoCount, CancellationToken token) = 0;
    virtual void SetBingoSprite(int bingoCount) = 0;
    virtual Task<> FadeBingoSprite(int bingoCount, CancellationToken token) = 0;
};

// The further mark of a cell that belongs to a completed pattern.
class IBingoDauberView {
public:
    virtual ~IBingoDauberView() = default;
    virtual Handle<RectTransform> DauberTransform() const = 0;
    virtual Task<> SetStateAsync(int bingoCount, CancellationToken token) = 0;
};

class ICellAnimations {
public:
    virtual ~ICellAnimations() = default;
    virtual Task<> PlayCellHideAnimationAsync(CancellationToken token) = 0;
    virtual Task<> PlayItemLandingAnimation(CancellationToken token) = 0;
    // All alerting cells pulse together, whenever they began.
    virtual void PlayAlertAnimation() = 0;
    virtual void StopAlertAnimation() = 0;
};

// A cell as the player sees and taps it. Daubers and modifiers are made elsewhere and given to it; a dauber is set
// once, and a second one refused.
class ICardCellView {
public:
    virtual ~ICardCellView() = default;
    virtual Event<>& Clicked() = 0;
    virtual Handle<RectTransform> CellTransform() const = 0;
    // The graphic on which flights land, and its parent, which shock waves move.
    virtual Handle<RectTransform> TileTransform() const = 0;
    virtual Handle<RectTransform> TileHolder() const = 0;
    virtual Handle<RectTransform> XToGoIndicatorHolder() const = 0;
    virtual Handle<Label> NumberText() const = 0;
    // A disabled cell ignores taps.
    virtual bool IsTappable() const = 0;
    virtual void SetTappable(bool isTappable) = 0;
    virtual bool HasBingoDauber() const = 0;
    virtual void EnableNumberStroke(bool isEnabled) = 0;
    virtual void SetText(const std::string& text) = 0;
    virtual void AddModifier(const Handle<IModifierView>& modifier) = 0;
    virtual Task<> ShowBingoCountAsync(int bingoCount, CancellationToken token) = 0;
    // Returns false if the cell has a dauber already.
    virtual bool SetRegularDauber(const Handle<IRegularDauberView>& dauber) = 0;
    virtual Task<> SetRegularDauberBingoSprite(int bingoCount, CancellationToken token) = 0;
    virtual bool SetBingoDauber(const Handle<IBingoDauberView>& dauber) = 0;
    virtual void HideBackground() = 0;
    virtual void HideNumber() = 0;
    virtual void HideRegularDauber() = 0;
    virtual void HideModifiers() = 0;
    virtual Task<> PlayInvalidDaubAnimationAsync(CancellationToken token) = 0;
    virtual Handle<ICellAnimations> CellAnimations() const = 0;
};

}  // namespace Kavo::Bingo::BingoCards
