#pragma once

#include "Kavo/Core/A2BAnimation/FlightPaths.h"

namespace Kavo::Core {

// Bones that keep their place relative to a centre while it stands for another one.
class BonesRelativeCenter : public Component {
public:
    std::vector<Handle<SceneObject>> Bones;

private:
    friend class TransferBonesToHeightSlices;

    Handle<SceneObject> _center;
    Handle<SceneObject> _targetCenter;

    BOOST_DESCRIBE_CLASS(BonesRelativeCenter, (Component), (Bones), (), (_center, _targetCenter))
};

// Moves the bones of all groups below it from their centre to the target centre, as they stood when it was called.
class TransferBonesToHeightSlices : public Component {
public:
    bool ApplyBones = true;

    void UpdateBones();

private:
    BOOST_DESCRIBE_CLASS(TransferBonesToHeightSlices, (Component), (ApplyBones), (), ())
};

// Bends a chain of bones, the objects named Bones, along a path. A clip moves the head by PathProgression; the others
// follow as far behind as they stood at first, before the start of the path in a straight line.
class BonesFollowSpline : public Component {
public:
    std::vector<Handle<SceneObject>> Bones;
    std::vector<float> DistanceOffsets;  // further behind, for each bone
    Vector3 MainBoneForwardAxis{0, 0, 1};
    AxisType UpAxis = AxisType::Y;
    Vector3 ExtraRotation;
    // Degrees about the bones' own up axis, and the share of them that counts.
    float ExtraOrientationOffset = 0;
    float OrientationOffsetAnimatedProgress = 0;
    float PathProgression = 0;  // of the path's length
    float Stretch = 1;          // of the distances between the bones
    float StretchScaler = 1;    // of the offsets as well
    Handle<TransferBonesToHeightSlices> BonesHeightSlices;

    // Takes the bones as they stand. Done at the start as well.
    void Initialize();
    void UpdateBonesModules();

    void Start() override;
    void LateUpdate() override { UpdateBonesModules(); }

private:
    // At rest, as seen from the head.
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
