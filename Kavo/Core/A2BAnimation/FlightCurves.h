#pragma once

namespace Kavo::Core {

// The axis of the world that counts as up for items that turn along their path.
enum class AxisType : std::int32_t { X, Y, Z };
BOOST_DESCRIBE_ENUM(AxisType, X, Y, Z)
Vector3 Direction(AxisType axis);

// A path through the world. `t` goes from 0 at its start to 1 at its end.
class CurveBase {
public:
    virtual ~CurveBase() = default;

    // Rebuilds the curve if its target has moved. Flights that follow their target call it once a frame.
    std::function<void()> RecalculationFunc;

    virtual Vector3 Evaluate(float t) const = 0;
    // The direction forwards, of length 1; zero where the curve stands still.
    Vector3 DirectionAt(float t) const;
    Quaternion EvaluateOrientation(float t, AxisType up) const;

    // A RecalculationFunc that calls `onPositionChanged` with each new position.
    static std::function<void()> CreateRecalculationOnPositionChange(std::function<Vector3()> getCurrentPosition,
                                                                     Vector3 initialPosition,
                                                                     std::function<void(Vector3)> onPositionChanged);
};

// Quadratic: the point in the middle draws the curve towards itself.
class BezierThreePoints final : public CurveBase {
public:
    BezierThreePoints(Vector3 start, Vector3 middle, Vector3 end) : _start(start), _middle(middle), _end(end) {}
    Vector3 Evaluate(float t) const override;

private:
    Vector3 _start;
    Vector3 _middle;
    Vector3 _end;
};

// Cubic: leaves the first point towards the first tangent, and reaches the second point from the second tangent.
class BezierFourPoints final : public CurveBase {
public:
    BezierFourPoints(Vector3 point1, Vector3 tangent1, Vector3 tangent2, Vector3 point2)
        : _points{point1, tangent1, tangent2, point2} {}
    void SetControlPoints(Vector3 point1, Vector3 tangent1, Vector3 tangent2, Vector3 point2) {
        _points = {point1, tangent1, tangent2, point2};
    }
    const std::array<Vector3, 4>& Points() const { return _points; }
    Vector3 Evaluate(float t) const override;

private:
    std::array<Vector3, 4> _points;
};

}  // namespace Kavo::Core
