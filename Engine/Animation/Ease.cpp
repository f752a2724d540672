/*
 * Turns a share of time into a share of the way, by a curve if the easing has one and else by
 * formula. Only the slow start of each family is written out; the other sides are mirrored or
 * halved from it.
 */
#include "Engine/Animation/Ease.h"

namespace Engine {

namespace {

// Family and Side must keep the order of Ease, as Evaluate casts numbers to them.
enum class Family : std::uint8_t { Sine, Quad, Cubic, Back, Elastic };
enum class Side : std::uint8_t { In, Out, InOut };

float In(Family family, float t, float overshoot, float period) {
    switch (family) {
        case Family::Sine:
            return 1 - std::cos(Pi * t / 2);
        case Family::Quad:
            return t * t;
        case Family::Cubic:
            return t * t * t;
        case Family::Back:
            return t * t * ((overshoot + 1) * t - overshoot);
        case Family::Elastic: {
            // The formula leaves a small remainder at 0, since its power of two is still 2^-10
            // there.
            if (t == 0) {
                return 0;
            }
            // Below 1 the arc sine would have no result.
            float amplitude = std::max(overshoot, 1.0f);
            float p = period == 0 ? 0.3f : period;
            // Shifts the wave so that it is exactly 1 at t = 1.
            float shift = p / (2 * Pi) * std::asin(1 / amplitude);
            return -amplitude * std::exp2(10 * (t - 1)) * std::sin(2 * Pi * (t - 1 - shift) / p);
        }
    }
    return t;
}

}  // namespace

Easing::Easing(Curve curve) : _curve(curve.IsEmpty() ? nullptr : std::make_shared<const Curve>(std::move(curve))) {}

float Evaluate(const Easing& easing, float t) {
    if (easing._curve) {
        return easing._curve->At(t);
    }
    if (easing._ease == Ease::Linear) {
        return t;
    }
    // Three sides of each family follow each other in the enumeration.
    int index = static_cast<int>(easing._ease) - static_cast<int>(Ease::InSine);
    // InOutCubic has index 8: 8 / 3 = 2 is Cubic and 8 % 3 = 2 is InOut. Linear belongs to no
    // family and has left above.
    auto family = static_cast<Family>(index / 3);
    auto side = static_cast<Side>(index % 3);
    float overshoot = easing._overshoot;
    if (side == Side::In) {
        return In(family, t, overshoot, easing._period);
    }
    if (side == Side::Out) {
        return 1 - In(family, 1 - t, overshoot, easing._period);
    }
    if (family == Family::Back) {
        overshoot *= 1.525f;
    }
    // InOutQuad at 0.25 is 0.5 * 0.5 / 2 = 0.125, and 0.875 at 0.75. The halves meet at 0.5.
    return t <= 0.5f ? In(family, 2 * t, overshoot, easing._period) / 2
                     : 1 - In(family, 2 - 2 * t, overshoot, easing._period) / 2;
}

}  // namespace Engine
