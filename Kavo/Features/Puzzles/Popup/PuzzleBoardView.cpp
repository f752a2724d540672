/*
 * Shows the pieces of a puzzle and turns taps on them into piece numbers. A click travels from the
 * button to the piece, which adds its index, and on to the board's PieceClicked. Setup() has to
 * come first, because it picks the grid and numbers the pieces by which the other calls find them.
 * A piece disappears either at once, through SetPieceCleared(), or under a copy of itself that
 * plays the reveal effect.
 */
#include "Kavo/Features/Puzzles/Popup/PuzzleBoardView.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Utility/SceneObjects.h"

namespace Kavo::Features::Puzzles {

COMPONENT(PuzzlePieceView);
COMPONENT(PuzzlePieceRevealView);
COMPONENT(PuzzleBoardView);

void PuzzlePieceView::Setup(int index) {
    _index = index;
    _visuals->Owner().SetActive(true);
    _button->Interactable = true;
}

void PuzzlePieceView::SetPrice(int price) {
    _priceView->Owner().SetActive(true);
    _priceView->SetSku(SkuExtensions::Create(SkuId::PuzzlesToken, price));
}

void PuzzlePieceView::SetCleared() {
    _visuals->Owner().SetActive(false);
    _button->Interactable = false;
    _priceView->Owner().SetActive(false);
}

void PuzzlePieceView::OnEnabled() {
    // The index is read at the click and not here, so Setup() may still change it after the piece
    // is enabled.
    _clicked = _button->Clicked.Subscribe(this, [](PuzzlePieceView* self) { self->Clicked.Raise(self->_index); });
}

void PuzzlePieceRevealView::Setup(const RectTransform& piece, Ref<const Picture> sprite) {
    MatchWorldRect(OwnTransform(), piece);
    _image->Sprite = std::move(sprite);
}

void PuzzleBoardView::Setup(int size) {
    _pieces.clear();
    // Ends the subscriptions of the previous setup, or a piece that is used again would report
    // each tap twice.
    _pieceClicks.clear();
    SetCompletedPanelVisible(false);
    for (const auto& grid : _gridVariants->Children()) {
        auto pieces = grid->AllInChildren<PuzzlePieceView>(true);
        // The first grid with exactly `size` pieces wins; any later one of the same size is
        // switched off.
        const bool isChosen = _pieces.empty() && std::ssize(pieces) == size;
        grid->SetActive(isChosen);
        if (isChosen) {
            _pieces = std::move(pieces);
        }
    }
    // Without a fitting grid the board stays empty, and later calls for its pieces do nothing.
    if (_pieces.empty()) {
        ErrorHandler::Report(Errors::Puzzles::GridVariantNotConfiguredError,
                             Text::Format("no grid variant configured for size {0}.", size));
    }
    for (int i = 0; i < std::ssize(_pieces); i++) {
        const auto& piece = _pieces[static_cast<std::size_t>(i)];
        piece->Setup(i);
        _pieceClicks.push_back(
            piece->Clicked.Subscribe(this, [](PuzzleBoardView* self, int index) { self->PieceClicked.Raise(index); }));
    }
}

void PuzzleBoardView::SetupImageVariant(int index) {
    const auto& images = _puzzleImageVariants->Children();
    for (std::size_t i = 0; i < images.size(); i++) {
        // Images repeat when there are more puzzles than images: with 4 images, puzzle 5 shows
        // image 1.
        images[i]->SetActive(i == static_cast<std::size_t>(index) % images.size());
    }
}

// Returns an empty handle for an index outside the grid, which the callers check, so they don't
// need to know its size.
Handle<PuzzlePieceView> PuzzleBoardView::PieceAt(int index) const {
    return index >= 0 && index < std::ssize(_pieces) ? _pieces[static_cast<std::size_t>(index)]
                                                     : Handle<PuzzlePieceView>();
}

void PuzzleBoardView::SetPieceCleared(int index) {
    if (const auto piece = PieceAt(index)) {
        piece->SetCleared();
    }
}

void PuzzleBoardView::SetPiecePending(int index) {
    if (const auto piece = PieceAt(index)) {
        piece->SetPending();
    }
}

void PuzzleBoardView::SetPrice(int index, int price) {
    if (const auto piece = PieceAt(index)) {
        piece->SetPrice(price);
    }
}

Handle<RectTransform> PuzzleBoardView::GetPieceRectTransform(int index) const {
    const auto piece = PieceAt(index);
    return piece ? Handle<RectTransform>(&piece->OwnTransform()) : Handle<RectTransform>();
}

Task<> PuzzleBoardView::PlayPieceRevealEffectAsync(int index, CancellationToken token) {
    const auto piece = PieceAt(index);
    if (!piece) {
        co_return;
    }
    const auto reveal = Instantiate(_pieceRevealTemplate, &Owner());
    // Destroys the copy however the coroutine ends, also if the animation is cancelled or throws.
    const Subscription end([object = Handle<SceneObject>(&reveal->Owner())] { Destroy(object); });
    reveal->Setup(piece->OwnTransform(), piece->VisualsSprite());
    // Nothing is awaited since the copy was placed, so no frame shows the board with neither the
    // piece nor its copy.
    piece->SetCleared();
    co_await reveal->PlayAsync(std::move(token));
}

void PuzzleBoardView::PlayCompletedPanelAppearAnimation() {
    SetCompletedPanelVisible(true);
    // The panel has to start from 0, because after an earlier appearance it would already be at 1.
    // The tween isn't awaited and runs alongside the completion animation.
    _completedPanel->OwnTransform().SetLocalScale(0);
    Tween::Scale(_completedPanel, 1, _completedPanelAppearDuration).Eased(_completedPanelAppearEase);
}

Task<> PuzzleBoardView::PlayCompletionAnimationAsync(CancellationToken token) {
    // Both tweens work from the scale at the start, which needn't be 1: with 0.8 and an emphasis
    // of 1.5 the board grows to 1.2 and returns to 0.8.
    const auto scale = OwnTransform().LocalScale();
    co_await Tween::Scale(this, scale * _emphasisScale, _emphasisDuration).Eased(_emphasisEase).Done(token);
    co_await Delay(_holdDuration, token);
    co_await Tween::Scale(this, scale, _snapBackDuration).Eased(_snapBackEase).Done(token);
}

}  // namespace Kavo::Features::Puzzles
