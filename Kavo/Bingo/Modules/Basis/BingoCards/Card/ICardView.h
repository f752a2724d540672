#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Cell/ICardCellView.h"

namespace Kavo::Bingo::BingoCards {

using CardCellViews = std::vector<Handle<ICardCellView>>;

// The objects of a card below which modules put what they add: effects, stamps, panels.
class ICardViewLayout {
public:
    virtual ~ICardViewLayout() = default;
    virtual Handle<RectTransform> CardTransform() const = 0;
    virtual Handle<RectTransform> CellsContainer() const = 0;
    virtual Handle<RectTransform> HeaderContainer() const = 0;
    virtual Handle<RectTransform> AnimationContainer() const = 0;
    virtual Handle<RectTransform> BingoContainer() const = 0;
    virtual Handle<RectTransform> BottomPanelContainer() const = 0;
    // Keeps taps from the card as long as this object is active.
    virtual Handle<SceneObject> InputBlockerOverlay() const = 0;
};

// Waves go out from a cell over the card's other ones; while one runs, further ones are dropped.
class ICardAnimations {
public:
    virtual ~ICardAnimations() = default;
    virtual Task<> PlayCellsShockWaveDaub(Handle<ICardCellView> daubedCell, CardCellViews cells,
                                          CancellationToken token) = 0;
    virtual Task<> PlayCellsShockWaveBomb(Handle<ICardCellView> daubedCell, CardCellViews cells,
                                          CancellationToken token) = 0;
    virtual Task<> PlayCellsShockWaveBusterLandOnCellAsync(Handle<ICardCellView> daubedCell, CardCellViews cells,
                                                           CancellationToken token) = 0;
    virtual Task<> PlayCellsShockWaveLastChanceCannon(Handle<ICardCellView> daubedCell, CardCellViews cells,
                                                      CancellationToken token) = 0;
    virtual Task<> PlayBounceAnimationAsync(CancellationToken token) = 0;
    virtual Task<> PlayBounceMinimalAnimationAsync(CancellationToken token) = 0;
    virtual Task<> ShakeCardAsync(CancellationToken token) = 0;
    // Lights the head of the ball's column, and only that.
    virtual void ShowHeaderGlow(int ballNumber) = 0;
};

// One card in the room.
class ICardView {
public:
    virtual ~ICardView() = default;
    virtual Handle<ICardViewLayout> Layout() const = 0;
    // Ordered by cell index.
    virtual const CardCellViews& CellsViews() const = 0;
    virtual Handle<ICardAnimations> CardAnimations() const = 0;
    // Lays the cells out in five rows of five.
    virtual void SetCells(CardCellViews cells) = 0;
    // MoveToForwardZ() puts the card in front of the other cards, and MoveToDefaultZ() puts it back.
    virtual void MoveToForwardZ() = 0;
    virtual void MoveToDefaultZ() = 0;
};

}  // namespace Kavo::Bingo::BingoCards
