/*
 * Draws the current ball and moves it in and out of its place, and does the same fall for the
 * countdown of the last seconds. OnCreated measures both places first, and all later moves are
 * relative to them. Ball and countdown share one motion, so a new animation kills the one before.
 * Progress updates drive the bars and the particles at their tips.
 */
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallerView.h"

#include "Kavo/Bingo/Common/BingoUtils.h"

namespace Kavo::Bingo::BallCaller {

COMPONENT(BallCallerView);

void BallCallerView::OnCreated() {
    Component::OnCreated();
    // The distance is the object's own height plus the margin: a ball 100 high with a margin of 4
    // travels 104, and so clears its place completely.
    auto slotOf = [](const Handle<RectTransform>& rect, float margin) {
        return Slot{rect, rect->AnchoredPosition(), rect->Size().Y + margin};
    };
    _ballSlot = slotOf(&_ball->OwnTransform(), VerticalSlideDistanceMargin);
    _gracePeriodSlot = slotOf(&_gracePeriod->OwnTransform(), 0);
    // Kept because SetGracePeriodCountdownText overwrites the colour of the label.
    _countdownColour = _gracePeriodCountdown->Colour;
    // Puts the ball below its place, where HideBallAsync also leaves it, so that none is seen
    // before the first call.
    _ballSlot.Rect->SetAnchoredPosition(_ballSlot.Place - Vector2(0, _ballSlot.Distance));
    _gracePeriod->SetActive(false);
    SetFillTipActive(false);
}

void BallCallerView::Draw(int number, const std::string& letter) {
    _ball->Fill = BingoUtils::GetLetterColour(letter);
    _letter->Text = letter;
    _number->Text = std::to_string(number);
}

// Lets the ball or the countdown fall a little too far, and then move back up to its place.
Task<> BallCallerView::FallInAsync(const Slot& slot, float duration, CancellationToken token) {
    _motion.Kill();
    slot.Rect->SetAnchoredPosition(slot.Place + Vector2(0, slot.Distance));
    // The two parts share the duration as 0.7 and 0.3. With a place at 0 and a bump of 6, the
    // object falls to -6 and rises to 0.
    _motion = Sequence()
                  .Append(Tween::AnchoredMoveY(slot.Rect, slot.Place.Y - _ballSettleBumpHeight, 0.7 * duration)
                              .Eased(Ease::InQuad))
                  .Append(Tween::AnchoredMoveY(slot.Rect, slot.Place.Y, 0.3 * duration).Eased(Ease::OutSine))
                  .LinkTo(this);
    return _motion.Done(std::move(token));
}

Task<> BallCallerView::ShowBallAsync(int number, std::string letter, float duration, CancellationToken token) {
    // There is only one ball object, so the caller hides the previous ball first. Otherwise it
    // would change its number in full view and jump to the top.
    Draw(number, letter);
    return FallInAsync(_ballSlot, duration, std::move(token));
}

Task<> BallCallerView::HideBallAsync(float duration, CancellationToken token) {
    _motion.Kill();
    const auto& [rect, place, distance] = _ballSlot;
    // Rises a little and then drops out below. Both targets are measured from the place, so a ball
    // whose fall was cut short ends at the same spot.
    _motion =
        Sequence()
            .Append(
                Tween::AnchoredMoveY(rect, place.Y + _ballExitAnticipationHeight, 0.25 * duration).Eased(Ease::OutSine))
            .Append(Tween::AnchoredMoveY(rect, place.Y - distance, 0.75 * duration).Eased(Ease::InCubic))
            .LinkTo(this);
    return _motion.Done(std::move(token));
}

void BallCallerView::SetBall(int number, const std::string& letter) {
    // A running motion would carry the ball away from its place again.
    _motion.Kill();
    Draw(number, letter);
    _ballSlot.Rect->SetAnchoredPosition(_ballSlot.Place);
}

void BallCallerView::UpdateTimer(float progress) {
    float before = std::exchange(_shownProgress, progress);
    // The tip plays only while the progress moves. The first update has no earlier value and
    // leaves it off. The tolerance grows with the progress: at 0.5 a change must exceed 0.0000005.
    SetFillTipActive(before >= 0 && std::abs(before - progress) > 1e-6f * std::max(before, progress));
    _progressBar->SetProgress(progress);
}

Task<> BallCallerView::ShowGracePeriodAsync(float duration, CancellationToken token) {
    SetProgressBarVisible(false);
    _lastDaubsProgressBar->Owner().SetActive(true);
    _lastDaubsProgressBar->SetProgress(0);
    SetGracePeriodFillTipActive(false);
    _gracePeriod->SetActive(true);
    // This kills the shared motion, so the ball should have finished its own by now.
    return FallInAsync(_gracePeriodSlot, duration, std::move(token));
}

void BallCallerView::SetGracePeriodCountdownText(int seconds) {
    static const std::array<Colour, 4> last{Colour::Parse("#FF2200"), Colour::Parse("#FF2200"),
                                            Colour::Parse("#FF9900"), Colour::Parse("#FFEB04")};
    _gracePeriodCountdown->Text = std::to_string(seconds);
    // The array is indexed by the seconds left: 3 takes the last entry, while 4 or a negative
    // number gets the colour from the start.
    _gracePeriodCountdown->Colour =
        seconds >= 0 && seconds <= 3 ? last[static_cast<std::size_t>(seconds)] : _countdownColour;
}

void BallCallerView::SetProgressBarVisible(bool isVisible) {
    _progressBar->Owner().SetActive(isVisible);
    if (!isVisible) {
        // Showing the bar does not start the tip again; the next UpdateTimer that sees progress
        // does.
        SetFillTipActive(false);
    }
}

// Particles that fly already fade out by themselves after Stop().
void BallCallerView::SetTip(const Handle<Particles>& tip, bool isActive) {
    // A view may have no particles for a bar, and then there is nothing to switch.
    if (!tip) {
        return;
    }
    if (isActive) {
        tip->Owner().SetActive(true);
        tip->Play();
    } else {
        tip->Stop();
    }
}

}  // namespace Kavo::Bingo::BallCaller
