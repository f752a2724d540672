/*
 * Plays how parts of a screen come and go, as tween sequences for scale, fade and slide, and as
 * clips. Initialize() has to run while a tweened part still has its finished look, because what it
 * reads then is what later plays and snaps aim at. When such a part comes, it first snaps to its
 * hidden state; when it goes, it starts from wherever it is. The part's own _delay is added to the
 * wait from the settings.
 */
#include "Kavo/Core/UI/Construct/BaseConstructAnimation.h"

namespace Kavo::Core {

COMPONENT(ScaleFadeAnimation);
COMPONENT(SlideHorizontalAnimation);
COMPONENT(SlideVerticalAnimation);
COMPONENT(ClipAnimation);
COMPONENT(ClipAnimationConstruct);
COMPONENT(ClipAnimationDeconstruct);

void ScaleFadeAnimation::Initialize() {
    _defaultLocalScale = OwnTransform().LocalScale();
    _defaultAlpha = _canvasGroup->Alpha;
}

// The scale is a factor on the recorded one, but the alpha is absolute, so callers pass
// _defaultAlpha for the finished look.
void ScaleFadeAnimation::Set(float scale, float alpha) {
    OwnTransform().SetLocalScale(_defaultLocalScale * scale);
    _canvasGroup->Alpha = alpha;
}

Task<> ScaleFadeAnimation::PlayConstructAnimationAsync(const ScreenConstructSettings& settings,
                                                       CancellationToken token) {
    // Done before the delay, so that the part is already hidden while it waits for its turn.
    SnapToDeconstructedState();
    const double entering = settings.Seconds(settings.EnterFrames);
    return Sequence()
        .Interval(settings.ShowDelaySeconds + _delay)
        .Append(Tween::Scale(this, _defaultLocalScale * _scaleAnticipation, entering).Eased(settings.EnterEase))
        .Join(Tween::Fade(_canvasGroup, _defaultAlpha, entering).Eased(settings.EnterEase))
        .Interval(settings.Seconds(settings.EnterHoldFrames))
        .Append(
            Tween::Scale(this, _defaultLocalScale, settings.Seconds(settings.SettleFrames)).Eased(settings.SettleEase))
        .DoneQuietly(std::move(token));
}

// The alpha stays as it is during the anticipation and the hold, and fades together with the final
// shrinking.
Task<> ScaleFadeAnimation::PlayDeconstructAnimationAsync(const ScreenConstructSettings& settings,
                                                         CancellationToken token) {
    const double leaving = settings.Seconds(settings.ExitFrames);
    return Sequence()
        .Interval(settings.HideDelaySeconds + _delay)
        .Append(
            Tween::Scale(this, _defaultLocalScale * _scaleAnticipation, settings.Seconds(settings.AnticipationFrames))
                .Eased(settings.AnticipationEase))
        .Interval(settings.Seconds(settings.ExitHoldFrames))
        .Append(Tween::Scale(this, _defaultLocalScale * _scaleHidden, leaving).Eased(settings.ExitEase))
        .Join(Tween::Fade(_canvasGroup, 0, leaving).Eased(settings.ExitEase))
        .DoneQuietly(std::move(token));
}

void SlideAnimation::Initialize() {
    // The axis is a pointer to a member of Vector2, so the same code reads and writes X or Y, and
    // the other coordinate is left alone.
    _default = OwnTransform().AnchoredPosition().*_axis;
}

void SlideAnimation::Set(float position) {
    auto anchored = OwnTransform().AnchoredPosition();
    anchored.*_axis = position;
    OwnTransform().SetAnchoredPosition(anchored);
}

Tween SlideAnimation::Move(float to, int frames, const ScreenConstructSettings& settings) const {
    return _axis == &Vector2::X ? Tween::AnchoredMoveX(this, to, settings.Seconds(frames))
                                : Tween::AnchoredMoveY(this, to, settings.Seconds(frames));
}

// With a default of 0, a hide offset of 300 and a nudge of 10, the part slides from 300 past its
// place to -10 and then settles at 0.
Task<> SlideAnimation::PlayConstructAnimationAsync(const ScreenConstructSettings& settings, CancellationToken token) {
    SnapToDeconstructedState();
    return Sequence()
        .Interval(settings.ShowDelaySeconds + _delay)
        .Append(Move(_default + Nudge(), settings.EnterFrames, settings).Eased(settings.EnterEase))
        .Interval(settings.Seconds(settings.EnterHoldFrames))
        .Append(Move(_default, settings.SettleFrames, settings).Eased(settings.SettleEase))
        .DoneQuietly(std::move(token));
}

Task<> SlideAnimation::PlayDeconstructAnimationAsync(const ScreenConstructSettings& settings, CancellationToken token) {
    return Sequence()
        .Interval(settings.HideDelaySeconds + _delay)
        .Append(Move(Nudge(), settings.AnticipationFrames, settings).Relative().Eased(settings.AnticipationEase))
        .Interval(settings.Seconds(settings.ExitHoldFrames))
        .Append(Move(_hideOffset, settings.ExitFrames, settings).Eased(settings.ExitEase))
        .DoneQuietly(std::move(token));
}

Task<> ClipAnimation::PlayAsync(float delay, float speed, CancellationToken token) {
    if (delay > 0) {
        co_await Delay(delay, token);
    }
    // Without a delay nothing above has looked at the token, so this keeps a play that was
    // cancelled beforehand from touching the player.
    if (token.IsCancelled()) {
        co_return;
    }
    // If the player has no such clip, its state is left alone.
    if (auto* state = _animation->Find(_clip)) {
        // The clip begins anew, even if it still plays the other way.
        _animation->Stop();
        state->Speed = speed;
        // A negative speed plays backwards, so it has to begin at the end of the clip.
        state->SetNormalizedTime(speed < 0 ? 1 : 0);
    }
    co_await _animation->PlayAsync(_clip, token);
    // The player may have been destroyed during the wait, so its handle is checked again before it
    // is used.
    if (token.IsCancelled() && _animation) {
        _animation->Stop();
    }
}

}  // namespace Kavo::Core
