/*
 * Measures paths by samples, so that a distance can be turned into a progression and back.
 * Measure() fills _distances once, in the constructor of each path, and SampleAt() searches it
 * later. A BezierPath uses its samples for distances alone and evaluates the curve itself, while a
 * BSplinePath also takes its points from them, which makes its progression even. FlyingPathView
 * picks the kind of path and replaces it as a whole on each build.
 */
#include "Kavo/Core/A2BAnimation/FlightPaths.h"

namespace Kavo::Core {

COMPONENT(FlyingPathView);

// Leaves one distance for each sample, starting with 0 and never falling, which the search in
// SampleAt() relies on. The straight lines between samples make the length slightly short on a
// bend.
void PathBase::Measure(std::span<const Vector3> samples) {
    float distance = 0;
    _distances.clear();
    for (std::size_t i = 0; i < samples.size(); i++) {
        distance += i == 0 ? 0 : (samples[i] - samples[i - 1]).Length();
        _distances.push_back(distance);
    }
}

float PathBase::SampleAt(float distance) const {
    if (distance <= 0 || TotalDistance() <= 0) {
        return 0;
    }
    // Also keeps the search below from running past the last sample.
    if (distance >= TotalDistance()) {
        return static_cast<float>(_distances.size() - 1);
    }
    // `next` is never the first sample, because `distance` is above 0.
    const auto next = std::ranges::lower_bound(_distances, distance);
    const auto before = std::prev(next);
    // For distances 0, 2 and 6, the distance 3 gives 1 + (3 - 2) / (6 - 2) = 1.25. `next` is the
    // first sample not below `distance`, so the one before is truly smaller, and the divisor is
    // above 0 even where points coincide.
    return static_cast<float>(before - _distances.begin()) + (distance - *before) / (*next - *before);
}

float PathBase::DistanceToProgression(float distance) const {
    // Works because the samples lie at equal steps of progression: with 128 steps, sample 64 is
    // progression 0.5. Fewer than two samples would divide by 0 or less.
    return _distances.size() < 2 ? 0 : SampleAt(distance) / static_cast<float>(_distances.size() - 1);
}

BezierPath::BezierPath(Ref<const CurveBase> curve, int sampleCount) : _curve(std::move(curve)) {
    const int steps = std::max(sampleCount, 2);
    std::vector<Vector3> samples;
    for (int i = 0; i <= steps; i++) {
        samples.push_back(_curve->Evaluate(static_cast<float>(i) / static_cast<float>(steps)));
    }
    Measure(samples);
}

BSplinePath::BSplinePath(std::vector<Vector3> points) : _points(std::move(points)) {
    constexpr int SamplesPerSegment = 16;
    if (_points.empty()) {
        return;
    }
    _samples.push_back(_points.front());
    // Two points make one segment and a single point none. From three points on there are as many
    // segments as points: a straight one at each end and a bend for each inner point.
    const std::size_t segments = _points.size() > 2 ? _points.size() : _points.size() - 1;
    for (std::size_t segment = 0; segment < segments; segment++) {
        // Starts at 1, because the start of a segment is the end of the one before and is already
        // in the list.
        for (int i = 1; i <= SamplesPerSegment; i++) {
            _samples.push_back(EvaluateSegment(segment, static_cast<float>(i) / SamplesPerSegment));
        }
    }
    Measure(_samples);
}

// The path goes straight to the middle between the first two points, bends around each inner point to the next middle,
// and goes straight from the last middle to the last point.
Vector3 BSplinePath::EvaluateSegment(std::size_t segment, float t) const {
    const auto middle = [this](std::size_t first) { return (_points[first] + _points[first + 1]) / 2; };
    const auto last = _points.size() - 1;
    // Two points have a single middle and nothing to bend around, so the line goes all the way.
    if (last == 1) {
        return Lerp(_points[0], _points[1], t);
    }
    if (segment == 0) {
        return Lerp(_points[0], middle(0), t);
    }
    if (segment == last) {
        return Lerp(middle(last - 1), _points[last], t);
    }
    // Neighbouring bends share a middle and have the same direction there, so the path has no
    // corner.
    return BezierThreePoints(middle(segment - 1), _points[segment], middle(segment)).Evaluate(t);
}

Vector3 BSplinePath::Evaluate(float progression) const {
    if (_samples.empty()) {
        return {};
    }
    // The progression is limited to 0 to 1 here, so an easing that overshoots stops at the ends of
    // the path.
    const float place = SampleAt(ProgressionToDistance(progression));
    const auto before = static_cast<std::size_t>(place);
    // At the very end `before` is already the last sample, and there is none after it.
    const auto next = std::min(before + 1, _samples.size() - 1);
    return Lerp(_samples[before], _samples[next], place - static_cast<float>(before));
}

float BSplinePath::DistanceToProgression(float distance) const {
    // Overrides the base version, which counts samples: those are evenly spaced in each segment's
    // own t, not in distance.
    return TotalDistance() > 0 ? std::clamp(distance / TotalDistance(), 0.0f, 1.0f) : 0;
}

void FlyingPathView::BuildPath() {
    // A copy, because the B-spline takes the points over, while _positions has to serve the next
    // build. Positions given in code win over the objects in Points.
    auto points = _positions;
    if (points.empty()) {
        for (const auto& point : Points) {
            // Reads where the objects are now. If they move later, the path stays until the next
            // BuildPath().
            points.push_back(point->OwnTransform().Position());
        }
    }
    if (PathType == FlyingPathType::BezierQuadratic && points.size() >= 3) {
        _path = std::make_shared<BezierPath>(std::make_shared<BezierThreePoints>(points[0], points[1], points[2]));
    } else if (PathType == FlyingPathType::BezierCubic && points.size() >= 4) {
        _path = std::make_shared<BezierPath>(
            std::make_shared<BezierFourPoints>(points[0], points[1], points[2], points[3]));
    } else if (PathType == FlyingPathType::BSpline && !points.empty()) {
        _path = std::make_shared<BSplinePath>(std::move(points));
    }
}

}  // namespace Kavo::Core
