#pragma once

#include "Base/Random.h"
#include "Engine/Animation/Curve.h"

namespace Kavo::Core {

enum class FlightPatternType : std::int32_t { Linear, Quadratic, Cubic, AnimationCurve };
BOOST_DESCRIBE_ENUM(FlightPatternType, Linear, Quadratic, Cubic, AnimationCurve)

// Moves the position by up to `variation` on each axis. The same seed always gives the same share of `variation`.
Vector2 Scatter(Vector2 position, float variation, std::uint64_t seed);

// The shape of a flight's path over a canvas. Progress goes from 0 to 1, and beyond where an easing overshoots.
class IFlightPattern {
public:
    virtual ~IFlightPattern() = default;
    virtual Vector2 CalculatePosition(Vector2 start, Vector2 end, float progress) const = 0;
    // Moves a point of the path aside for the item with that seed. A flight's variation grows and shrinks along the
    // way, so each item flies a bow of its own.
    virtual Vector2 ApplyVariation(Vector2 position, float variation, std::uint64_t seed) const {
        return Scatter(position, variation, seed);
    }
};

// A straight line. Items never go beyond its ends.
class LinearFlightPattern final : public IFlightPattern {
public:
    Vector2 CalculatePosition(Vector2 start, Vector2 end, float progress) const override;
};

// Control points are places on the canvas, not offsets.
class QuadraticBezierFlightPattern final : public IFlightPattern {
public:
    explicit QuadraticBezierFlightPattern(Vector2 controlPoint) : _controlPoint(controlPoint) {}
    Vector2 CalculatePosition(Vector2 start, Vector2 end, float progress) const override;

private:
    Vector2 _controlPoint;
};

class CubicBezierFlightPattern final : public IFlightPattern {
public:
    CubicBezierFlightPattern(Vector2 controlPointA, Vector2 controlPointB)
        : _controlPointA(controlPointA), _controlPointB(controlPointB) {}
    Vector2 CalculatePosition(Vector2 start, Vector2 end, float progress) const override;

private:
    Vector2 _controlPointA;
    Vector2 _controlPointB;
};

// Moves each axis by a curve of its own. An empty curve means an even speed.
class AnimationCurveFlightPattern final : public IFlightPattern {
public:
    AnimationCurveFlightPattern(Curve x, Curve y);
    Vector2 CalculatePosition(Vector2 start, Vector2 end, float progress) const override;

private:
    Curve _x;
    Curve _y;
};

}  // namespace Kavo::Core
