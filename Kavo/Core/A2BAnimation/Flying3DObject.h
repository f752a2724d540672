#pragma once

#include "Engine/Assets/Template.h"
#include "Kavo/Core/A2BAnimation/FlyingTrail.h"

namespace Kavo::Core {

// An item that flies through the world, in front of the interface.
class IFlying3DObject {
public:
    virtual ~IFlying3DObject() = default;
    virtual Handle<SceneObject> ItemObject() const = 0;
    // Null for an item without a trail, and after Release().
    virtual Handle<FlyingTrail> Trail() const = 0;
    // Places the item without any rotation, and shows it.
    virtual void Initialize(Vector3 position, float scale) = 0;
    virtual void SetPosition(Vector3 position) = 0;
    virtual void SetRotation(const Quaternion& rotation) = 0;
    // At the end of a flight: stops what moves the item, and lets its trail fade by itself.
    virtual void Release(bool shouldReleaseTrailToRoot) = 0;
    // Items that stay on their own layer ignore this call.
    virtual void SetLayer(int layer) = 0;
};

// Stands on the layer A2B3D unless its template has another one.
class Flying3DObject : public Component, public IFlying3DObject {
public:
    Ref<const Template<FlyingTrail>> TrailPrefab;
    // Without a TrailParent, LayerParent or AnimatedHolder, the item itself takes its place.
    Handle<SceneObject> TrailParent;     // what the trail hangs on
    Handle<SceneObject> LayerParent;     // the object whose layer SetLayer() changes
    Handle<SceneObject> AnimatedHolder;  // the object that turns while the item flies
    bool ShouldIgnoreLayerOverride = false;

    // Raised by Release.
    Event<> ResetEvent;

    Handle<SceneObject> ItemObject() const override { return &Owner(); }
    Handle<FlyingTrail> Trail() const override { return _trail; }
    void Initialize(Vector3 position, float scale) override;
    void SetPosition(Vector3 position) override { OwnTransform().SetPosition(position); }
    void SetRotation(const Quaternion& rotation) override { OwnTransform().SetRotation(rotation); }
    void Release(bool shouldReleaseTrailToRoot) override;
    void SetLayer(int layer) override;
    void SetTrailActiveState(bool isActive);

    void OnCreated() override;

private:
    Handle<FlyingTrail> _trail;

    BOOST_DESCRIBE_CLASS(Flying3DObject, (Component),
                         (TrailPrefab, TrailParent, LayerParent, AnimatedHolder, ShouldIgnoreLayerOverride), (), ())
};

// Turns the flat picture of a flying item to cameras that look along z, however its parents turn. It still turns in its
// own plane.
class FacesCamera : public Component {
public:
    void LateUpdate() override;

private:
    float _roll = 0;

    BOOST_DESCRIBE_CLASS(FacesCamera, (Component), (), (), ())
};

}  // namespace Kavo::Core
