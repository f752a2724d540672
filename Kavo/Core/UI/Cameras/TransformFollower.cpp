/*
 * Copies a target's pose at once and again at the end of each frame, and puts back the pose from
 * OnCreated() when the loop ends.
 */
#include "Kavo/Core/UI/Cameras/TransformFollower.h"

namespace Kavo::Core {

COMPONENT(TransformFollower);

void TransformFollower::OnCreated() {
    Component::OnCreated();
    _position = OwnTransform().Position();
    _rotation = OwnTransform().Rotation();
}

void TransformFollower::SyncTransform(const Handle<RectTransform>& target) {
    OwnTransform().SetPosition(target->Position());
    OwnTransform().SetRotation(target->Rotation());
}

Task<> TransformFollower::FollowTransformAsync(Handle<RectTransform> target, CancellationToken token) {
    auto isFollowing = true;
    while (isFollowing && target) {
        SyncTransform(target);
        // Quietly() gives false on a cancellation instead of throwing, so the old pose is restored
        // before ThrowIfCancelled() passes the cancellation on.
        isFollowing = co_await Quietly(NextFrame(Phase::EndOfFrame, token));
    }
    OwnTransform().SetPosition(_position);
    OwnTransform().SetRotation(_rotation);
    token.ThrowIfCancelled();
}

}  // namespace Kavo::Core
