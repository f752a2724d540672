/*
 * Moves a pushed object once a frame by its gathered velocity and gravity, until it is found
 * inactive.
 */
#include "Engine/Animation/Body.h"

#include "Engine/Frames/FrameLoop.h"

namespace Engine {

COMPONENT(Body);

void Body::Push(Vector2 impulse, float turn) {
    _velocity += impulse;
    _turn += turn;
    // Registers on the first push; further pushes while it flies just add to the velocity.
    if (!std::exchange(_isFlying, true)) {
        Animations::Current().Add(AnimationRank::Particles, Self(this));
    }
}

bool Body::Animate() {
    if (!IsActiveAndEnabled()) {
        _velocity = {};
        _turn = 0;
        // Clearing the flag lets the next push register it again.
        return _isFlying = false;
    }
    const float seconds = FrameClockOfProcess().ScaledDelta();
    _velocity.Y -= Gravity * GravityScale * seconds;
    auto& transform = OwnTransform();
    transform.SetPosition(transform.Position() + Vector3(_velocity * seconds));
    transform.SetRotation(Quaternion::AngleAxis(_turn * seconds / Radians, {0, 0, 1}) * transform.Rotation());
    return true;
}

}  // namespace Engine
