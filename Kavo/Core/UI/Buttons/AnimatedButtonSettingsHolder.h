#pragma once

#include "Engine/Animation/Curve.h"

namespace Kavo::Core {

// What a press or a release adds to the scale at rest, over its time. The defaults don't move.
struct AnimatedButtonEaseData {
    float Duration = 1;  // seconds
    Engine::Curve Curve;
    float Scaler = 0;  // multiplies the curve

    float EvaluateScaled(float t) const { return Curve.At(t) * Scaler; }
};
BOOST_DESCRIBE_STRUCT(AnimatedButtonEaseData, (), (Duration, Curve, Scaler))

// How buttons give way. After a release they flash: the brightness reaches its boost after a share of the release's
// duration, stays there until the scale is at rest, and takes the remaining share once more to return.
struct AnimatedButtonSettingsHolder {
    float BrightnessDim = 0.8f;    // while pressed
    float BrightnessBoost = 1.1f;  // of the flash
    float BoostColorDurationPercentage = 0.4f;
    AnimatedButtonEaseData PressScale;
    AnimatedButtonEaseData ReleaseScale;
};
BOOST_DESCRIBE_STRUCT(AnimatedButtonSettingsHolder, (),
                      (BrightnessDim, BrightnessBoost, BoostColorDurationPercentage, PressScale, ReleaseScale))

}  // namespace Kavo::Core
