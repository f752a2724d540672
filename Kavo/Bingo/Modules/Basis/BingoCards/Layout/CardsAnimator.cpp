/*
 * Slides the cards in and away, shakes them and breaks them apart. The slides move this object as
 * a whole, while the break moves each card by itself in world space. SnapToHiddenState must come
 * before ShowAsync and while the object is at rest, because it stores the X at which the cards are
 * to end.
 */
#include "Base/Random.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Layout/BingoCardsLayoutView.h"

namespace Kavo::Bingo::BingoCards {

COMPONENT(CardsAnimator);

void CardsAnimator::SetCards(const std::vector<Handle<ICardView>>& cards) {
    _cardTransforms.clear();
    for (const auto& card : cards) {
        _cardTransforms.push_back(card->Layout()->CardTransform());
    }
}

static void SetX(Transform& transform, float x) {
    auto position = transform.LocalPosition();
    transform.SetLocalPosition({x, position.Y, position.Z});
}

// Y and Z are read when the tween is made, so it leads back to the height and depth of that
// moment.
Tween CardsAnimator::MoveX(float to, double seconds) {
    auto position = OwnTransform().LocalPosition();
    return Tween::LocalMove(this, {to, position.Y, position.Z}, seconds);
}

void CardsAnimator::SnapToHiddenState() {
    _defaultX = OwnTransform().LocalPosition().X;
    SetX(OwnTransform(), _defaultX + _slideOffset);
}

Task<> CardsAnimator::ShowAsync(bool animate, CancellationToken token) {
    _isHidden = false;
    if (!animate) {
        SetX(OwnTransform(), _defaultX);
        return ReadyTask();
    }
    // From a resting X of 0 the object starts at 25, runs past its place to -0.5 and comes back to
    // 0.
    return Sequence()
        .Append(MoveX(_defaultX - _bounceOvershoot, 0.7 * _slideDurationSeconds).Eased(Ease::OutCubic))
        .Append(MoveX(_defaultX, 0.3 * _slideDurationSeconds).Eased(Ease::OutCubic))
        .LinkTo(this)
        .Done(std::move(token));
}

Task<> CardsAnimator::SlideCardsAwayAsync(CancellationToken token) {
    // Set before the slide, so the cards count as hidden while they are still leaving.
    _isHidden = true;
    return MoveX(OwnTransform().LocalPosition().X - _hideSlideOffset, _hideSlideDurationSeconds)
        .Eased(Ease::InCubic)
        .Done(std::move(token));
}

Task<> CardsAnimator::PlayShakeAsync(CancellationToken token) {
    _clips->Stop();
    return _clips->PlayAsync("Shake", std::move(token));
}

// Row by row, the lowest first, each card jumps up a little and falls, drifting away from the middle.
Task<> CardsAnimator::BreakCardsAsync(CancellationToken token) {
    auto count = _cardTransforms.size();
    // The same split as in BingoCardsLayoutView::SetCards. If the two differed, cards of one
    // visible row would fall at different times.
    std::size_t columns = count <= 2 ? 1 : 2;
    auto rows = (count + columns - 1) / columns;
    float middle = 0;
    for (const auto& card : _cardTransforms) {
        // Adds up to the average X. With no cards the loop isn't entered, so nothing is divided by
        // zero.
        middle += card->Position().X / static_cast<float>(count);
    }
    double arc = _dropJumpDurationSeconds + _dropFallDurationSeconds;
    Random random;
    Sequence fall;
    for (std::size_t i = 0; i < count; i++) {
        const auto& card = _cardTransforms[i];
        auto [x, y, z] = card->Position();
        // Cards in a single column all lie on the middle, so they take turns: even ones go left,
        // odd ones right.
        float side = NearlyEqual(x, middle) ? (i % 2 == 0 ? -1.0f : 1.0f) : x < middle ? -1.0f : 1.0f;
        // With four cards in two rows, cards 2 and 3 start at 0 and cards 0 and 1 at 0.15 seconds.
        double start = _rowDropIntervalSeconds * static_cast<double>(rows - 1 - i / columns);
        float drift = random.NextFloat(0.85f, 1);
        float angle = random.NextFloat(15, 75);
        // X and Y are driven by separate tweens at the same time. Each setter reads the other
        // coordinate afresh, or it would undo the other's movement.
        auto setX = [card](float to) { card->SetPosition({to, card->Position().Y, card->Position().Z}); };
        auto setY = [card](float to) { card->SetPosition({card->Position().X, to, card->Position().Z}); };
        fall.Insert(start,
                    Tween::Value(x, x + side * _dropXDeviation * drift, arc, setX).Eased(Ease::OutSine).LinkTo(card));
        fall.Insert(
            start,
            Tween::Value(y, y + _dropJumpHeight, _dropJumpDurationSeconds, setY).Eased(Ease::OutQuad).LinkTo(card));
        fall.Insert(start + _dropJumpDurationSeconds,
                    Tween::Value(y + _dropJumpHeight, y - _dropFallDistance, _dropFallDurationSeconds, setY)
                        .Eased(Ease::InQuad)
                        .LinkTo(card));
        // The turn lasts as long as jump and fall together, and its sign is opposite to the card's
        // side.
        fall.Insert(start, Tween::Rotate(card, card->LocalEuler().Z - side * angle, arc).Eased(Ease::OutSine));
    }
    return fall.LinkTo(this).Done(std::move(token));
}

}  // namespace Kavo::Bingo::BingoCards
