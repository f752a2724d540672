/*
 * Prepares an item that flies along a cubic path from the interface to the board. Init() converts
 * both ends into one space and builds the path, then sets up the bones that follow it, and brings
 * the trail back a frame later. The path must come first, since the look-at angle is read from it.
 */
#include "Kavo/Core/A2BAnimation/Flying3DObjectFollowingPath.h"

#include "Engine/Scene/Layers.h"
#include "Kavo/Core/UI/SpaceUtils.h"

namespace Kavo::Core {

COMPONENT(Flying3DObjectFollowingPath);

void Flying3DObjectFollowingPath::Init(const Handle<RectTransform>& from, const Handle<RectTransform>& to,
                                       const ICameraProvider& cameras) {
    BuildPath(SpaceUtils::UiToUiShadowSpace(cameras, from->Position(), 0),
              SpaceUtils::OrthographicToUiShadowSpace(cameras, to->Position(), 0));
    SetLayer(Layers::Index("UIShadows"));
    _bonesFollowSpline->Initialize();
    _bonesFollowSpline->ExtraOrientationOffset = UseExtraLookAtTargetRotationOffset ? LookAtAngle() : 0;
    _bonesFollowSpline->UpdateBonesModules();
    // Hides the trail for a frame, or it would reach back to where the item was made.
    SetTrailActiveState(false);
    Forget(ShowTrailAsync());
}

void Flying3DObjectFollowingPath::BuildPath(Vector3 start, Vector3 end) {
    // With the default shares, a start of (0, 10, 0) and an end of (10, 0, 0) give (7, 7, -5) here
    // and (10, 0, -3.5) for the second point.
    const Vector3 first(Lerp(start.X, end.X, FirstTangentPercentageX), Lerp(end.Y, start.Y, FirstTangentPercentageY),
                        start.Z - ZOffset);
    const Vector3 second(end.X, end.Y, start.Z - ZOffset * std::clamp(SecondTangentPercentageDepth, 0.0f, 1.0f));
    _pathView->PathType = FlyingPathType::BezierCubic;
    _pathView->SetPositions({start, first, second, end});
    _pathView->BuildPath();
}

float Flying3DObjectFollowingPath::LookAtAngle() const {
    const auto& path = *_pathView->Path();
    const auto way = (path.Evaluate(1) - path.Evaluate(0)).Xy().Normalized();
    // Straight down gives 0, sideways 90 and straight up 180 degrees. The clamp keeps rounding
    // from pushing the value out of the range of acos, which would give NaN.
    return way == Vector2() ? 0 : std::acos(std::clamp(-way.Y, -1.0f, 1.0f)) / Radians;
}

Task<> Flying3DObjectFollowingPath::ShowTrailAsync() {
    // Waits on the item's own lifetime, so the trail isn't touched once the item is destroyed.
    co_await NextFrame(LifetimeToken());
    SetTrailActiveState(true);
}

}  // namespace Kavo::Core
