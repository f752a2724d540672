#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Kavo/Core/A2BAnimation/BonesFollowSpline.h"
#include "Kavo/Core/A2BAnimation/Flying3DObject.h"
#include "Kavo/Core/UI/CameraProvider.h"

namespace Kavo::Core {

// An item whose flight is a clip: it moves the item's bones along a path from something on the interface to something
// on the bingo board.
class Flying3DObjectFollowingPath : public Flying3DObject {
public:
    float ZOffset = 5;  // how far the path comes towards the viewer
    // Where the path's control points lie. X and Y place the first: a share of the way sideways, and one of the way
    // from the end back up to the start. Depth places the second in front of the end: a share of ZOffset.
    float FirstTangentPercentageX = 0.7f;
    float FirstTangentPercentageY = 0.7f;
    float SecondTangentPercentageDepth = 0.7f;
    bool UseExtraLookAtTargetRotationOffset = false;  // turns the item by the path's angle from straight down

    void Init(const Handle<RectTransform>& from, const Handle<RectTransform>& to, const ICameraProvider& cameras);
    Task<> PlayAsync(CancellationToken token) { return _animation->PlayAsync(std::move(token)); }

private:
    void BuildPath(Vector3 start, Vector3 end);
    float LookAtAngle() const;
    Task<> ShowTrailAsync();

    Handle<FlyingPathView> _pathView;
    Handle<ClipPlayer> _animation;
    Handle<BonesFollowSpline> _bonesFollowSpline;

    BOOST_DESCRIBE_CLASS(Flying3DObjectFollowingPath, (Flying3DObject),
                         (ZOffset, FirstTangentPercentageX, FirstTangentPercentageY, SecondTangentPercentageDepth,
                          UseExtraLookAtTargetRotationOffset),
                         (), (_pathView, _animation, _bonesFollowSpline))
};

}  // namespace Kavo::Core
