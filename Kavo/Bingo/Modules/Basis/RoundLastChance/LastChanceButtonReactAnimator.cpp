/*
 * Animates a button's feedback with tweens: objects grow from zero scale when they become active,
 * and a received item punches the button's scale and flashes its overlay. The running bounce and
 * blink are kept in fields so that a new call can kill them first, and their kill callbacks
 * restore the resting scale and transparency.
 */
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceButtonReactAnimator.h"

namespace Kavo::Bingo::RoundLastChance {

void LastChanceButtonReactAnimator::SetActiveWithPopIn(const Handle<SceneObject>& object, bool isActive) const {
    if (!isActive || object->IsActiveSelf()) {
        object->SetActive(isActive);
        return;
    }
    // A scale tween left from an earlier show would otherwise compete with the new one.
    Tween::KillAll(object);
    object->SetActive(true);
    object->OwnTransform().SetLocalScale({0, 0, 0});
    Tween::Scale(object.Get(), 1, 0.35).Eased(_popInCurve);
}

void LastChanceButtonReactAnimator::PlayItemReceivedReactAnimation() {
    Bounce();
    Blink();
}

void LastChanceButtonReactAnimator::Bounce() {
    _bounce.Kill();
    _target->SetLocalScale({1, 1, 1});
    _bounce = Tween::PunchScale(_target, {.By = {0.15f, 0.15f, 0.15f}, .Seconds = 0.25, .Vibrato = 5})
                  .OnKill([target = _target] {
                      if (target) {
                          target->SetLocalScale({1, 1, 1});
                      }
                  });
}

void LastChanceButtonReactAnimator::Blink() {
    if (!_flashOverlay) {
        return;
    }
    _blink.Kill();
    // Holds a copy of the handle and tests it, since the kill callback may run after the overlay
    // is gone.
    auto setAlpha = [overlay = _flashOverlay](float alpha) {
        if (overlay) {
            overlay->Colour = overlay->Colour.WithAlpha(alpha);
        }
    };
    setAlpha(0);
    _blink = Sequence()
                 .Append(Tween::Fade(_flashOverlay, 1, 0.08))
                 .Interval(0.08)
                 .Append(Tween::Fade(_flashOverlay, 0, 0.15))
                 .LinkTo(_target)
                 .OnKill([setAlpha] { setAlpha(0); });
}

}  // namespace Kavo::Bingo::RoundLastChance
