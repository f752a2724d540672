/*
 * Lays a chain of bones along a path. Initialize() records the chain's spacing and rotations, and
 * UpdateBonesModules() counts back from PathProgression to place the bones at their recorded
 * distances. If BonesHeightSlices is set, it then carries groups of bones from one center to
 * another.
 */
#include "Kavo/Core/A2BAnimation/BonesFollowSpline.h"

namespace Kavo::Core {

COMPONENT(BonesRelativeCenter);
COMPONENT(TransferBonesToHeightSlices);
COMPONENT(BonesFollowSpline);

void TransferBonesToHeightSlices::UpdateBones() {
    if (!ApplyBones) {
        return;
    }
    struct Pose {
        RectTransform& Bone;
        Vector3 Position;
        Quaternion Rotation;
    };
    std::vector<Pose> poses;
    for (const auto& group : Owner().AllInChildren<BonesRelativeCenter>()) {
        const auto& from = group->_center->OwnTransform();
        const auto& to = group->_targetCenter->OwnTransform();
        for (const auto& bone : group->Bones) {
            auto& transform = bone->OwnTransform();
            poses.push_back({transform, to.Position() + to.Rotation() * (transform.Position() - from.Position()),
                             to.LocalRotation() * from.LocalRotation().Inverse() * transform.Rotation()});
        }
    }
    // Written only after all poses are read, since moving a bone also moves its children, which
    // may be bones or centers still to be read.
    for (const auto& pose : poses) {
        pose.Bone.SetPosition(pose.Position);
        pose.Bone.SetRotation(pose.Rotation);
    }
}

void BonesFollowSpline::Start() {
    Component::Start();
    // Must come before the first update, which moves the bones away from their rest pose.
    if (_rests.empty()) {
        Initialize();
    }
    UpdateBonesModules();
}

void BonesFollowSpline::Initialize() {
    _rests.clear();
    const auto transformOf = [this](std::size_t bone) -> RectTransform& { return Bones[bone]->OwnTransform(); };
    for (std::size_t i = 0; i < Bones.size(); i++) {
        Rest rest{.Rotation = transformOf(0).Rotation().Inverse() * transformOf(i).Rotation()};
        if (i > 0) {
            // Distances add up along the chain: gaps of 1 and 2 give 0, 1 and 3.
            rest.Distance =
                _rests.back().Distance + (transformOf(i).Position() - transformOf(i - 1).Position()).Length();
        }
        _rests.push_back(rest);
    }
}

void BonesFollowSpline::UpdateBonesModules() {
    const auto& path = _pathView->Path();
    if (!path || path->TotalDistance() <= 0) {
        return;
    }
    const float head = path->ProgressionToDistance(PathProgression);
    const auto turn = Quaternion::FromEuler({0, ExtraOrientationOffset * OrientationOffsetAnimatedProgress, 0});
    for (std::size_t i = 0; i < _rests.size(); i++) {
        const float offset = i < DistanceOffsets.size() ? DistanceOffsets[i] : 0;
        // With the head at 10, a rest distance of 3, no offset and both factors 1, the bone sits
        // at 7.
        const float distance = head - (_rests[i].Distance * Stretch + offset) * StretchScaler;
        const float progression = path->DistanceToProgression(distance);
        const auto direction = path->DirectionAt(progression);
        auto& bone = Bones[i]->OwnTransform();
        if (direction != Vector3()) {
            bone.SetRotation(RotationAlong(direction) * _rests[i].Rotation * turn);
        }
        // A negative distance lies before the start of the path: -2 moves the bone back by twice
        // the direction.
        bone.SetPosition(path->Evaluate(progression) + direction * std::min(distance, 0.0f));
    }
    if (BonesHeightSlices) {
        BonesHeightSlices->UpdateBones();
    }
}

Quaternion BonesFollowSpline::RotationAlong(Vector3 direction) const {
    auto up = Direction(UpAxis);
    // If the path runs along the up axis, any other axis will do as up.
    if (std::abs(Vector3::Dot(direction, up)) > 0.999f) {
        // The cross product is at right angles to the path. Z stands in when X is the up axis, as
        // X crossed with a path along X would vanish.
        up = Vector3::Cross(direction, UpAxis == AxisType::X ? Vector3(0, 0, 1) : Vector3(1, 0, 0));
    }
    return Quaternion::LookRotation(direction, up) * Quaternion::LookRotation(MainBoneForwardAxis).Inverse() *
           Quaternion::FromEuler(ExtraRotation);
}

}  // namespace Kavo::Core
