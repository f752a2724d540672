/*
 * Turns a flight's progress into a point between its start and end. The patterns use a clamped
 * straight line, nested interpolation through control points, or one curve per axis. Each
 * calculation depends only on its arguments and on what the constructor stored, so points can be
 * asked for in any order.
 */
#include "Kavo/Core/A2BAnimation/FlightPattern.h"

namespace Kavo::Core {

Vector2 Scatter(Vector2 position, float variation, std::uint64_t seed) {
    if (variation <= 0) {
        return position;
    }
    // A new generator for each call makes the offset depend on the seed alone, so an item keeps
    // its direction from frame to frame.
    Random random(seed);
    const float x = random.NextFloat(-variation, variation);
    const float y = random.NextFloat(-variation, variation);
    return position + Vector2{x, y};
}

Vector2 LinearFlightPattern::CalculatePosition(Vector2 start, Vector2 end, float progress) const {
    return Lerp(start, end, std::clamp(progress, 0.0f, 1.0f));
}

Vector2 QuadraticBezierFlightPattern::CalculatePosition(Vector2 start, Vector2 end, float progress) const {
    // With start (0, 0), control point (0, 10), end (10, 10) and progress 0.5, the inner points
    // are (0, 5) and (5, 10), and the result is (2.5, 7.5).
    return Lerp(Lerp(start, _controlPoint, progress), Lerp(_controlPoint, end, progress), progress);
}

Vector2 CubicBezierFlightPattern::CalculatePosition(Vector2 start, Vector2 end, float progress) const {
    const auto first = Lerp(start, _controlPointA, progress);
    const auto middle = Lerp(_controlPointA, _controlPointB, progress);
    const auto last = Lerp(_controlPointB, end, progress);
    return Lerp(Lerp(first, middle, progress), Lerp(middle, last, progress), progress);
}

AnimationCurveFlightPattern::AnimationCurveFlightPattern(Curve x, Curve y) : _x(std::move(x)), _y(std::move(y)) {
    for (auto* curve : {&_x, &_y}) {
        if (curve->IsEmpty()) {
            *curve = Curve::Straight({0, 0}, {1, 1});
        }
    }
}

Vector2 AnimationCurveFlightPattern::CalculatePosition(Vector2 start, Vector2 end, float progress) const {
    // The curve's value is clamped, not the progress, so a curve that overshoots holds the item at
    // the end on that axis.
    return {Lerp(start.X, end.X, std::clamp(_x.At(progress), 0.0f, 1.0f)),
            Lerp(start.Y, end.Y, std::clamp(_y.At(progress), 0.0f, 1.0f))};
}

}  // namespace Kavo::Core
