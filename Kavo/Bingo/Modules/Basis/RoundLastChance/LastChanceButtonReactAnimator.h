#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Graphic.h"

namespace Kavo::Bingo::RoundLastChance {

// Plays the reactions of a button in the last chance. Each button's view has an animator of its own. The flash overlay
// may be missing.
class LastChanceButtonReactAnimator {
public:
    LastChanceButtonReactAnimator() = default;
    LastChanceButtonReactAnimator(Handle<RectTransform> target, Handle<Graphic> flashOverlay, Curve popInCurve)
        : _target(std::move(target)), _flashOverlay(std::move(flashOverlay)), _popInCurve(std::move(popInCurve)) {}

    // An object that is active already stays as it is.
    void SetActiveWithPopIn(const Handle<SceneObject>& object, bool isActive) const;
    // Shows that something flew into the button.
    void PlayItemReceivedReactAnimation();
    void Bounce();
    void Blink();

private:
    Handle<RectTransform> _target;
    Handle<Graphic> _flashOverlay;
    Curve _popInCurve;
    Tween _bounce;
    Tween _blink;
};

}  // namespace Kavo::Bingo::RoundLastChance
