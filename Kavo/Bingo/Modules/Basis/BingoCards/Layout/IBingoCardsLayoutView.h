#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/ICardView.h"

namespace Kavo::Bingo::Room {
class IRoomLayoutView;
}
namespace Kavo::Core {
class ICameraProvider;
class IScreenSizeObserver;
}  // namespace Kavo::Core

namespace Kavo::Bingo::BingoCards {

// All cards of a round, in a grid that fits the free part of the screen.
class IBingoCardsLayoutView {
public:
    virtual ~IBingoCardsLayoutView() = default;
    virtual void Init(Ref<ICameraProvider> cameraProvider, Ref<IScreenSizeObserver> screenSizeObserver,
                      Ref<Room::IRoomLayoutView> roomLayoutView) = 0;
    virtual Handle<RectTransform> CardsContainer() const = 0;
    // Needs at least one card.
    virtual void SetCards(const std::vector<Handle<ICardView>>& cards) = 0;
};

// Slides the cards in and away, and breaks them apart at the end.
class ICardsAnimator {
public:
    virtual ~ICardsAnimator() = default;
    virtual bool IsHidden() const = 0;
    virtual void SetCards(const std::vector<Handle<ICardView>>& cards) = 0;
    virtual void SnapToHiddenState() = 0;
    virtual Task<> ShowAsync(bool animate, CancellationToken token) = 0;
    virtual Task<> SlideCardsAwayAsync(CancellationToken token) = 0;
    virtual Task<> BreakCardsAsync(CancellationToken token) = 0;
    virtual Task<> PlayShakeAsync(CancellationToken token) = 0;
};

// Holds the animator for those who start and end the round. It is null until the cards have been created.
class CardsAnimatorProvider final : public Object {
public:
    Handle<ICardsAnimator> Animator;
};

}  // namespace Kavo::Bingo::BingoCards
