/*
 * Computes points and directions on Bézier curves, and notices when a target has moved. The curves
 * differ in Evaluate() alone; CurveBase gets direction and orientation from it by comparing two
 * points close together. Both the direction and the check for movement treat steps shorter than
 * ShortestStep as standing still.
 */
#include "Kavo/Core/A2BAnimation/FlightCurves.h"

namespace Kavo::Core {

// How far ahead a curve looks for its direction.
static constexpr float StepForwardSize = 0.01f;
static constexpr float ShortestStep = 1e-5f;

Vector3 Direction(AxisType axis) {
    switch (axis) {
        case AxisType::X:
            return {1, 0, 0};
        case AxisType::Z:
            return {0, 0, 1};
        default:
            return {0, 1, 0};
    }
}

Vector3 CurveBase::DirectionAt(float t) const {
    // Near the end the first point stays at 0.99, so at t = 1 the curve looks from 0.99 to 1.
    // Without this limit both points would be the same there, and the direction would be lost.
    const auto from = Evaluate(std::min(t, 1 - StepForwardSize));
    const auto step = Evaluate(std::min(t + StepForwardSize, 1.0f)) - from;
    return step.Length() > ShortestStep ? step.Normalized() : Vector3();
}

Quaternion CurveBase::EvaluateOrientation(float t, AxisType up) const {
    return Quaternion::LookRotation(DirectionAt(t), Direction(up));
}

std::function<void()> CurveBase::CreateRecalculationOnPositionChange(std::function<Vector3()> getCurrentPosition,
                                                                     Vector3 initialPosition,
                                                                     std::function<void(Vector3)> onPositionChanged) {
    return [current = std::move(getCurrentPosition), last = initialPosition,
            changed = std::move(onPositionChanged)]() mutable {
        const auto position = current();
        // Compares with the last position reported, not with that of the last call, so slow
        // movement adds up until it is noticed. The function keeps `last` itself, so each copy of
        // it notices changes on its own.
        if ((position - last).Length() >= ShortestStep) {
            last = position;
            changed(position);
        }
    };
}

Vector3 BezierThreePoints::Evaluate(float t) const {
    return Lerp(Lerp(_start, _middle, t), Lerp(_middle, _end, t), t);
}

// An easing that overshoots takes `t` beyond 0 or 1. The first step keeps to the points, so that the curve goes less
// far beyond its ends.
Vector3 BezierFourPoints::Evaluate(float t) const {
    // With 0, 0, 0 and 10 on one axis, t = 1.2 gives 14.4; without the limit it would be 17.28.
    const float inside = std::clamp(t, 0.0f, 1.0f);
    const auto first = Lerp(_points[0], _points[1], inside);
    const auto middle = Lerp(_points[1], _points[2], inside);
    const auto last = Lerp(_points[2], _points[3], inside);
    return Lerp(Lerp(first, middle, t), Lerp(middle, last, t), t);
}

}  // namespace Kavo::Core
