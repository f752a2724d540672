/*
 * Runs an item through its life in the world: creation settles its layer and makes its trail,
 * Initialize() places and shows it, and Release() parts it from the trail. A second component
 * keeps a picture flat to the camera while its parents turn.
 */
#include "Kavo/Core/A2BAnimation/Flying3DObject.h"

#include "Engine/Animation/Tween.h"
#include "Engine/Scene/Layers.h"
#include "Kavo/Core/Utility/SceneObjects.h"

namespace Kavo::Core {

COMPONENT(Flying3DObject);
COMPONENT(FacesCamera);

void Flying3DObject::OnCreated() {
    Component::OnCreated();
    // Layer 0 counts as not set. The trail is made only afterwards, so this call doesn't change
    // the trail's layer.
    if (Owner().Layer() == 0) {
        SetLayerRecursively(LayerParent ? *LayerParent : Owner(), Layers::Index("A2B3D"));
    }
    if (TrailPrefab) {
        _trail = Instantiate(TrailPrefab, TrailParent ? TrailParent.Get() : &Owner());
    }
}

void Flying3DObject::Initialize(Vector3 position, float scale) {
    OwnTransform().SetPosition(position);
    OwnTransform().SetLocalScale(scale);
    OwnTransform().SetRotation({});
    Owner().SetActive(true);
}

void Flying3DObject::Release(bool shouldReleaseTrailToRoot) {
    // Raised while the trail still hangs on the item, so handlers can still reach it through
    // Trail().
    ResetEvent.Raise();
    Tween::KillAll(&OwnTransform());
    // Clears the field first, so that a second Release() doesn't detach the same trail again.
    if (auto trail = std::exchange(_trail, nullptr)) {
        trail->DetachAndRelease(shouldReleaseTrailToRoot);
    }
}

void Flying3DObject::SetLayer(int layer) {
    if (!ShouldIgnoreLayerOverride) {
        SetLayerRecursively(LayerParent ? *LayerParent : Owner(), layer);
    }
}

void Flying3DObject::SetTrailActiveState(bool isActive) {
    if (_trail) {
        _trail->Owner().SetActive(isActive);
    }
}

void FacesCamera::LateUpdate() {
    const auto* parent = Owner().Parent();
    const auto up = parent ? parent->OwnTransform().Rotation() * Vector3(0, 1, 0) : Vector3(0, 1, 0);
    // While the parent's up axis points at the camera, it doesn't tell how the picture is turned, which then stays as
    // it was.
    if (up.Xy().Length() > 0.1f) {
        // An up axis of (0, 1) gives no roll, and one of (-1, 0) gives atan2(1, 0), a quarter
        // turn.
        _roll = std::atan2(-up.X, up.Y) / Radians;
    }
    OwnTransform().SetRotation(Quaternion::AngleAxis(_roll, {0, 0, 1}));
}

}  // namespace Kavo::Core
