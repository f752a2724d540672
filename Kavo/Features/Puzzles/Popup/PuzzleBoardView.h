#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Assets/Template.h"
#include "Engine/UI/Button.h"
#include "Kavo/Features/SkuSystem/Views/SkuView.h"

// The board of a puzzle: pieces that cover a picture.
namespace Kavo::Features::Puzzles {

class PuzzlePieceView : public Component {
public:
    Event<int> Clicked;  // with the piece's index

    void Setup(int index);
    void SetPrice(int price);
    // The piece is bought, but still covers the picture.
    void SetPending() { _button->Interactable = false; }
    void SetCleared();
    const Ref<const Picture>& VisualsSprite() const { return _visuals->Sprite; }

    void OnEnabled() override;
    void OnDisabled() override { _clicked.Reset(); }

private:
    Handle<Button> _button;
    Handle<Image> _visuals;
    Handle<SkuSystem::SkuView> _priceView;
    int _index = 0;
    Subscription _clicked;

    BOOST_DESCRIBE_CLASS(PuzzlePieceView, (Component), (), (), (_button, _visuals, _priceView))
};

// A copy of a bought piece, which flies away in its place.
class PuzzlePieceRevealView : public Component {
public:
    void Setup(const RectTransform& piece, Ref<const Picture> sprite);
    Task<> PlayAsync(CancellationToken token) { return _animation->PlayOrThrow(_clipName, std::move(token)); }

private:
    Handle<Image> _image;
    Handle<ClipPlayer> _animation;
    std::string _clipName = "Reveal";

    BOOST_DESCRIBE_CLASS(PuzzlePieceRevealView, (Component), (), (), (_image, _animation, _clipName))
};

class PuzzleBoardView : public Component {
public:
    Event<int> PieceClicked;

    // Shows the grid with so many pieces, all covered. If there is none, reports that and has no pieces.
    void Setup(int size);
    // Shows the picture for this puzzle. After the last picture, the first one comes again.
    void SetupImageVariant(int index);
    void SetCompletedPanelVisible(bool isVisible) { _completedPanel->SetActive(isVisible); }
    // An index that has no piece is ignored.
    void SetPieceCleared(int index);
    void SetPiecePending(int index);
    void SetPrice(int index, int price);
    Handle<RectTransform> GetPieceRectTransform(int index) const;

    // The piece goes, and what is behind it shows.
    Task<> PlayPieceRevealEffectAsync(int index, CancellationToken token);
    void PlayCompletedPanelAppearAnimation();
    // The board swells, stays so for a moment, and comes back.
    Task<> PlayCompletionAnimationAsync(CancellationToken token);

    // The time from the start of a piece's first token to the arrival of its last one.
    float TokenBarrageTotalDurationSeconds() const { return _tokenBarrageTotalDuration; }

private:
    Handle<PuzzlePieceView> PieceAt(int index) const;

    Handle<SceneObject> _gridVariants;         // has a child for each number of pieces
    Handle<SceneObject> _puzzleImageVariants;  // its children are the pictures
    Handle<SceneObject> _completedPanel;
    float _emphasisScale = 1.15f;
    float _emphasisDuration = 0.35f;
    float _holdDuration = 1;
    float _snapBackDuration = 0.4f;
    Ease _emphasisEase = Ease::OutCubic;
    Ease _snapBackEase = Ease::OutQuad;
    float _completedPanelAppearDuration = 0.35f;
    Ease _completedPanelAppearEase = Ease::OutBack;
    Template<PuzzlePieceRevealView> _pieceRevealTemplate;
    float _tokenBarrageTotalDuration = 1.5f;

    std::vector<Handle<PuzzlePieceView>> _pieces;
    std::vector<Subscription> _pieceClicks;

    BOOST_DESCRIBE_CLASS(PuzzleBoardView, (Component), (), (),
                         (_gridVariants, _puzzleImageVariants, _completedPanel, _emphasisScale, _emphasisDuration,
                          _holdDuration, _snapBackDuration, _emphasisEase, _snapBackEase, _completedPanelAppearDuration,
                          _completedPanelAppearEase, _pieceRevealTemplate, _tokenBarrageTotalDuration))
};

}  // namespace Kavo::Features::Puzzles
