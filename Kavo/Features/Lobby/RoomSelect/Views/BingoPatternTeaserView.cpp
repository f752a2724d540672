/*
 * Moves the teaser's card and texts in and out. Both directions share one sequence field and kill
 * what runs there first, so that two animations never pull at the same objects. Heights are
 * measured from the resting place that is read on creation, which must therefore come before the
 * first Play().
 */
#include "Kavo/Features/Lobby/RoomSelect/Views/BingoPatternTeaserView.h"

namespace Kavo::Features::Lobby {

COMPONENT(BingoPatternTeaserView);

void BingoPatternTeaserView::OnCreated() {
    Component::OnCreated();
    // Read only once: during an animation the texts stand elsewhere, and a replay would take that
    // for their resting place.
    _textsHolderOriginalY = _textsHolder->OwnTransform().AnchoredPosition().Y;
}

void BingoPatternTeaserView::Play(Room::BingoPatternType type) {
    _pattern->ShowPattern(type);
    _pattern->PlayAnimation(type, false);

    _sequence.Kill();
    // Sets the starting state at once, whatever a killed sequence has left behind.
    _card->Alpha = 0;
    _card->OwnTransform().SetLocalScale(InitialCardScale);
    _textsHolder->Alpha = 0;
    _textsHolder->OwnTransform().SetAnchoredPosition(
        {_textsHolder->OwnTransform().AnchoredPosition().X, _textsHolderOriginalY - TextAppearStartOffsetY});
    // The first move takes 0.2 * 0.4225 = 0.0845 seconds, which is where the second is inserted,
    // so a change of the duration must change that number too. The texts rest after 0.13 seconds,
    // while the fades last until 0.2.
    const auto moveTexts = [&](float offset, double share) {
        return Tween::AnchoredMoveY(_textsHolder, _textsHolderOriginalY + offset, AppearDurationSeconds * share);
    };
    Sequence appear;
    appear.Insert(0, Tween::Fade(_card, 1, AppearDurationSeconds).Eased(Ease::OutSine))
        .Insert(0, Tween::Scale(_card, 1, AppearDurationSeconds).Eased(AppearCurve))
        .Insert(0.07, Tween::Fade(_textsHolder, 1, 0.13).Eased(Ease::OutSine))
        .Insert(0, moveTexts(TextAppearOvershootOffsetY, 0.4225).Eased(Ease::InQuad))
        .Insert(0.0845, moveTexts(0, 0.2275).Eased(Ease::OutQuad))
        .LinkTo(this);
    _sequence = appear;
}

Task<> BingoPatternTeaserView::PlayDisappearAsync(CancellationToken token) {
    _sequence.Kill();
    const double duration = AppearDurationSeconds / DisappearSpeedMultiplier;
    // The two moves take 0.07 / 1.5 and 0.13 / 1.5 seconds, together 0.133, just as long as the
    // fades.
    const double down = 0.07 / DisappearSpeedMultiplier;
    Sequence disappear;
    disappear.Insert(0, Tween::Fade(_card, 0, duration).Eased(Ease::InSine))
        .Insert(0, Tween::Scale(_card, InitialCardScale, duration).Eased(AppearCurve))
        .Insert(0, Tween::Fade(_textsHolder, 0, duration).Eased(Ease::InSine))
        .Insert(0, Tween::AnchoredMoveY(_textsHolder, _textsHolderOriginalY - TextAppearOvershootOffsetY, down)
                       .Eased(Ease::OutQuad))
        .Insert(down, Tween::AnchoredMoveY(_textsHolder, _textsHolderOriginalY + TextAppearStartOffsetY,
                                           0.13 / DisappearSpeedMultiplier)
                          .Eased(Ease::InQuad))
        .LinkTo(this);
    _sequence = disappear;
    return disappear.DoneQuietly(std::move(token));
}

}  // namespace Kavo::Features::Lobby
