#include "Kavo/Core/A2BAnimation/A2B2DAnimation.h"

namespace Kavo::Core {

A2B2DAnimation& A2B2DAnimation::WithPrefab(Template<Flying2DObject> prefab, Handle<SceneObject> parent) {
    _prefab = std::move(prefab);
    return Set(_parent, std::move(parent));
}

void A2B2DAnimation::ValidateSpecificFields() const {
    if (!_prefab) {
        throw A2BParametersValidationException("Prefab is required");
    }
    if (!_parent) {
        throw A2BParametersValidationException("Parent is required");
    }
}

Handle<SceneObject> A2B2DAnimation::InstantiateFlyingObject() {
    return &Instantiate(_prefab, _parent.Get())->Owner();
}

void A2B2DAnimation::InitializeFlyingObject(SceneObject& item, Vector2 start) {
    item.Get<IFlying2DObject>()->Initialize(start, _settings.StartScale);
}

void A2B2DAnimation::UpdateFlyingObjectPosition(SceneObject& item, Vector2 position) {
    item.OwnTransform().SetAnchoredPosition(position);
}

void A2B2DAnimation::HideFlyingObject(SceneObject& item) {
    Tween::KillAll(&item);
    item.SetActive(false);
}

}  // namespace Kavo::Core
