#pragma once

#include <boost/describe.hpp>

#include <cstdint>
#include <memory>

#include "Engine/Animation/Curve.h"

namespace Engine {

// How a value goes from start to end. `In` begins slowly, `Out` ends slowly; `Back` and `Elastic` leave the way
// between. Stored settings hold the numbers.
enum class Ease : std::uint8_t {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
};
BOOST_DESCRIBE_ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
                    InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic)

// An ease with its parameters, or a curve over 0 to 1 in its place. Functions that animate take one.
class Easing {
public:
    // The overshoot of Back and amplitude of Elastic, and the period of Elastic (0 is the usual 0.3).
    Easing(Ease ease = Ease::OutQuad, float overshoot = 1.70158f, float period = 0)
        : _ease(ease), _overshoot(overshoot), _period(period) {}
    // An empty curve is the default ease.
    Easing(Curve curve);

private:
    friend float Evaluate(const Easing& easing, float t);

    std::shared_ptr<const Curve> _curve;
    Ease _ease = Ease::OutQuad;
    float _overshoot = 1.70158f;
    float _period = 0;
};

// The share of the way after a share `t` of the time. Not clamped.
float Evaluate(const Easing& easing, float t);

}  // namespace Engine
