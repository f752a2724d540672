#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

class ITransformFollower {
public:
    virtual ~ITransformFollower() = default;
    // Follows the target until that is destroyed or the token is cancelled, and then returns to where it was created.
    virtual Task<> FollowTransformAsync(Handle<RectTransform> target, CancellationToken token) = 0;
    // Takes the target's place and direction once.
    virtual void SyncTransform(const Handle<RectTransform>& target) = 0;
};

// Takes the place and the direction of other objects, as the world's camera does with those of a saga scene's camera.
class TransformFollower : public Component, public ITransformFollower {
public:
    Task<> FollowTransformAsync(Handle<RectTransform> target, CancellationToken token) override;
    void SyncTransform(const Handle<RectTransform>& target) override;

    void OnCreated() override;

private:
    Vector3 _position;
    Quaternion _rotation;

    BOOST_DESCRIBE_CLASS(TransformFollower, (Component), (), (), ())
};

}  // namespace Kavo::Core
