#pragma once

#include "Kavo/Core/A2BAnimation/FlightPaths.h"
#include "Kavo/Core/UI/Animation/AnimatedValueBaseView.h"

namespace Kavo::Core {

// Its progress moves an object along its points, from the first to the last:
//
//     _path->SetLastPoint(_slot);
//     _path->Initialize();
//     co_await Tween::Member(_path, &MultiPointsPathTweener::Progress, 1, 0.6).Done(token);
class MultiPointsPathTweener : public AnimatedValueBaseView {
public:
    Handle<RectTransform> Target;
    // The objects named Points below this one, unless others are set. Missing ones are left out.
    std::vector<Handle<RectTransform>> Points;
    bool FollowPathRotation = false;
    AxisType UpVectorType = AxisType::X;

    // These functions put another object in the place of a point, or move the point. The path follows at the next
    // Initialize().
    void SetFirstPoint(const Handle<RectTransform>& point) { Points.at(0) = point; }
    void SetFirstPoint(Vector3 world) { Points.at(0)->SetPosition(world); }
    void SetLastPoint(const Handle<RectTransform>& point) { Points.at(Points.size() - 1) = point; }
    void SetLastPoint(Vector3 world) { Points.at(Points.size() - 1)->SetPosition(world); }

    // Builds the path through the points as they are now, and returns to its start.
    void Initialize() override;
    // Null without points.
    Ref<const PathBase> Path();

private:
    void OnValueChanged(float value) override;
    void BuildPath();

    Ref<const PathBase> _path;

    BOOST_DESCRIBE_CLASS(MultiPointsPathTweener, (AnimatedValueBaseView),
                         (Target, Points, FollowPathRotation, UpVectorType), (), ())
};

}  // namespace Kavo::Core
