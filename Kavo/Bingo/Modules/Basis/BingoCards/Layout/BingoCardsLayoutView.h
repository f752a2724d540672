/*
 * Two components share the movement of the cards. The layout view scales and moves the container
 * to fit the free area, while the animator slides its own object sideways and, at the end, throws
 * the single cards down. They don't call each other, but both must be given the same cards in the
 * same order, since each works out a card's row from its index.
 */
#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Layout/IBingoCardsLayoutView.h"

namespace Kavo::Bingo::BingoCards {

// The cards lie in a container below this object, which the cards animator slides.
class BingoCardsLayoutView : public Component, public IBingoCardsLayoutView {
public:
    void Init(Ref<ICameraProvider> cameraProvider, Ref<IScreenSizeObserver> screenSizeObserver,
              Ref<Room::IRoomLayoutView> roomLayoutView) override;
    Handle<RectTransform> CardsContainer() const override { return _cardsContainer; }
    void SetCards(const std::vector<Handle<ICardView>>& cards) override;
    void OnDestroyed() override;

private:
    struct Area {
        Vector2 Min;
        Vector2 Max;
    };

    // The area that the room's panels leave to the cards, in world units.
    Area FreeArea() const;
    void UpdateLayout(bool animate);
    void OnScreenSizeChanged();
    Task<> RefitNextFrameAsync();
    // Moves the cards smoothly, whereas a new screen size refits them in one step.
    void OnBottomPanelChanged(bool) { UpdateLayout(true); }

    Handle<RectTransform> _cardsContainer;
    Vector3 _rest;  // where this object stands when the cards are shown
    // The grid with its padding at scale 1. UpdateLayout divides by it and holds back while the
    // width isn't above zero.
    Vector2 _contentSizeUnits;
    Ref<ICameraProvider> _cameraProvider;
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Sequence _layoutTween;
    Subscription _sizeChanged;
    Subscription _bottomPanelChanged;

    // Names the field for reflection, so renaming it means changing this line too.
    BOOST_DESCRIBE_CLASS(BingoCardsLayoutView, (Component), (), (), (_cardsContainer))
};

class CardsAnimator : public Component, public ICardsAnimator {
public:
    bool IsHidden() const override { return _isHidden; }
    void SetCards(const std::vector<Handle<ICardView>>& cards) override;
    void SnapToHiddenState() override;
    Task<> ShowAsync(bool animate, CancellationToken token) override;
    Task<> SlideCardsAwayAsync(CancellationToken token) override;
    Task<> BreakCardsAsync(CancellationToken token) override;
    Task<> PlayShakeAsync(CancellationToken token) override;

private:
    Tween MoveX(float to, double seconds);

    // Distances in world units.
    float _slideOffset = 25;
    // Covers both parts of the slide in: 0.42 seconds to the overshoot and 0.18 back.
    float _slideDurationSeconds = 0.6f;
    float _bounceOvershoot = 0.5f;
    float _hideSlideOffset = 30;
    float _hideSlideDurationSeconds = 0.5f;
    // The wait between one row and the next above it. With three rows the last starts after 0.3
    // seconds and lands 0.6 later.
    float _rowDropIntervalSeconds = 0.15f;
    float _dropJumpHeight = 0.5f;
    float _dropJumpDurationSeconds = 0.15f;
    float _dropFallDistance = 20;
    float _dropFallDurationSeconds = 0.45f;
    // The most a card drifts sideways; each takes a random share from 0.85 up to 1.
    float _dropXDeviation = 1.5f;
    Handle<ClipPlayer> _clips;

    std::vector<Handle<RectTransform>> _cardTransforms;
    // Stored by SnapToHiddenState, and the place to which ShowAsync returns.
    float _defaultX = 0;
    // Set by sliding away and cleared by showing. SnapToHiddenState leaves it alone.
    bool _isHidden = false;

    BOOST_DESCRIBE_CLASS(CardsAnimator, (Component), (), (),
                         (_slideOffset, _slideDurationSeconds, _bounceOvershoot, _hideSlideOffset,
                          _hideSlideDurationSeconds, _rowDropIntervalSeconds, _dropJumpHeight, _dropJumpDurationSeconds,
                          _dropFallDistance, _dropFallDurationSeconds, _dropXDeviation, _clips))
};

}  // namespace Kavo::Bingo::BingoCards
