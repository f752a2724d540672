#pragma once

#include "Engine/Scene/SceneObject.h"
#include "Kavo/Core/A2BAnimation/FlightCurves.h"

namespace Kavo::Core {

// A curve that knows its length, so that things on it can keep their distance. It is measured once: build a new one
// when its points move.
class PathBase : public CurveBase {
public:
    float TotalDistance() const { return _distances.empty() ? 0 : _distances.back(); }
    float ProgressionToDistance(float progression) const {
        return std::clamp(progression, 0.0f, 1.0f) * TotalDistance();
    }
    // The progression, as Evaluate() takes it, of the point at `distance` from the start; 0 on a path without a length.
    virtual float DistanceToProgression(float distance) const;

protected:
    // Adds up the length of the path from sample to sample.
    void Measure(std::span<const Vector3> samples);
    // The index of the sample at `distance` from the start. Between two samples it has a fraction.
    float SampleAt(float distance) const;

private:
    std::vector<float> _distances;  // of each sample, from the start
};

// A path along a Bézier curve. It takes the curve's own progression, so equal steps aren't equal distances.
class BezierPath final : public PathBase {
public:
    static constexpr int DefaultSampleCount = 128;

    explicit BezierPath(Ref<const CurveBase> curve, int sampleCount = DefaultSampleCount);
    Vector3 Evaluate(float progression) const override { return _curve->Evaluate(progression); }

private:
    Ref<const CurveBase> _curve;
};

// Starts at the first point, ends at the last, and passes near the others in soft bends. Equal steps of progression are
// equal distances.
class BSplinePath final : public PathBase {
public:
    explicit BSplinePath(std::vector<Vector3> points);
    Vector3 Evaluate(float progression) const override;
    float DistanceToProgression(float distance) const override;

private:
    Vector3 EvaluateSegment(std::size_t segment, float t) const;

    std::vector<Vector3> _points;
    std::vector<Vector3> _samples;
};

enum class FlyingPathType : std::int32_t { BezierQuadratic, BezierCubic, BSpline };
BOOST_DESCRIBE_ENUM(FlyingPathType, BezierQuadratic, BezierCubic, BSpline)

// Holds the path of something that flies, through the objects named Points or through positions given in code.
class FlyingPathView : public Component {
public:
    FlyingPathType PathType = FlyingPathType::BezierQuadratic;
    std::vector<Handle<SceneObject>> Points;

    void SetPositions(std::vector<Vector3> positions) { _positions = std::move(positions); }
    // Leaves the path as it is if there are fewer points than PathType needs.
    void BuildPath();
    // Null before BuildPath() has built a path.
    const Ref<const PathBase>& Path() const { return _path; }

private:
    std::vector<Vector3> _positions;
    Ref<const PathBase> _path;

    BOOST_DESCRIBE_CLASS(FlyingPathView, (Component), (PathType, Points), (), ())
};

}  // namespace Kavo::Core
