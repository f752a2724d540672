#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

class ITransformFollower {
public:
    virtual ~ITransformFollower() = default;
    // Until the target goes or the token is cancelled; then it returns to where it was created.
    virtual Task<> FollowTransformAsync(Handle<RectTransform> target, CancellationToken token) = 0;
    // Once.
    virtual void SyncTransform(const Handle<RectTransform>& target) = 0;
};

// Takes the place and the direction of others: the world's camera those of a saga scene's.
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
