#pragma once

#include "Kavo/Core/A2BAnimation/FlightPaths.h"

namespace Kavo::Core {

// A group of bones that TransferBonesToHeightSlices moves from one centre to another.
class BonesRelativeCenter : public Component {
public:
    std::vector<Handle<SceneObject>> Bones;

private:
    friend class TransferBonesToHeightSlices;

    Handle<SceneObject> _center;
    Handle<SceneObject> _targetCenter;

    BOOST_DESCRIBE_CLASS(BonesRelativeCenter, (Component), (Bones), (), (_center, _targetCenter))
};

// Moves the bones of all BonesRelativeCenter groups below it from their centre to their target centre. It reads all
// bones before it moves the first.
class TransferBonesToHeightSlices : public Component {
public:
    bool ApplyBones = true;

    void UpdateBones();

private:
    BOOST_DESCRIBE_CLASS(TransferBonesToHeightSlices, (Component), (ApplyBones), (), ())
};

// Bends a chain of bones, the objects named Bones, along a path. A clip moves the first bone by PathProgression; the
// others follow at the distances that they had at first. Bones that haven't reached the path yet stand in a straight
// line before its start.
class BonesFollowSpline : public Component {
public:
    std::vector<Handle<SceneObject>> Bones;
    std::vector<float> DistanceOffsets;  // how much further behind each bone follows
    Vector3 MainBoneForwardAxis{0, 0, 1};
    AxisType UpAxis = AxisType::Y;
    Vector3 ExtraRotation;
    // How many degrees the bones turn about their own y axis, and the share of it that counts now.
    float ExtraOrientationOffset = 0;
    float OrientationOffsetAnimatedProgress = 0;
    float PathProgression = 0;  // where the first bone is, as a share of the path's length
    float Stretch = 1;          // multiplies the distances between the bones
    float StretchScaler = 1;    // multiplies those distances and DistanceOffsets
    Handle<TransferBonesToHeightSlices> BonesHeightSlices;

    // Takes the bones' present places as those that they keep along the path. Start() calls this if nobody has.
    void Initialize();
    void UpdateBonesModules();

    void Start() override;
    void LateUpdate() override { UpdateBonesModules(); }

private:
    // Where a bone was in Initialize(): how far behind the first bone, and how it was turned against the first bone.
    struct Rest {
        float Distance = 0;
        Quaternion Rotation;
    };

    Quaternion RotationAlong(Vector3 direction) const;

    Handle<FlyingPathView> _pathView;
    std::vector<Rest> _rests;

    BOOST_DESCRIBE_CLASS(BonesFollowSpline, (Component),
                         (Bones, DistanceOffsets, MainBoneForwardAxis, UpAxis, ExtraRotation, ExtraOrientationOffset,
                          OrientationOffsetAnimatedProgress, PathProgression, Stretch, StretchScaler,
                          BonesHeightSlices),
                         (), (_pathView))
};

}  // namespace Kavo::Core
