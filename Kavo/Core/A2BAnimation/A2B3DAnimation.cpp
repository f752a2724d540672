#include "Kavo/Core/A2BAnimation/A2B3DAnimation.h"

#include "Kavo/Core/UI/SpaceUtils.h"

namespace Kavo::Core {

void A2BCameraSwitch::TurnOn() {
    _usageCount++;
    if (_camera) {
        _camera->SetEnabled(true);
    }
}

void A2BCameraSwitch::TurnOff() {
    _usageCount = std::max(_usageCount - 1, 0);
    if (_usageCount == 0 && _camera) {
        _camera->SetEnabled(false);
    }
}

Task<> A2B3DAnimation::PlayAsync(CancellationToken token) {
    if (_cameraSwitch) {
        _cameraSwitch->TurnOn();
    }
    auto play = co_await Settled(A2BFlight::PlayAsync(std::move(token)));
    Forget(ReleaseCameraAsync());
    play.Rethrow();
}

Task<> A2B3DAnimation::ReleaseCameraAsync() {
    co_await WhenAll(std::exchange(_trails, {}));
    if (_cameraSwitch) {
        _cameraSwitch->TurnOff();
    }
}

A2B3DAnimation& A2B3DAnimation::WithPrefab(Template<Flying3DObject> prefab, Handle<SceneObject> parent) {
    _prefab = std::move(prefab);
    return Set(_parent, std::move(parent));
}

void A2B3DAnimation::ValidateSpecificFields() const {
    if (!_prefab) {
        throw A2BParametersValidationException("Prefab is required");
    }
    if (!_parent) {
        throw A2BParametersValidationException("Parent is required");
    }
    if (!_a2BCamera) {
        throw A2BParametersValidationException("Camera is required");
    }
}

Handle<SceneObject> A2B3DAnimation::InstantiateFlyingObject() {
    return &Instantiate(_prefab, _parent.Get())->Owner();
}

Vector3 A2B3DAnimation::ToWorld(Vector2 position) const {
    return SpaceUtils::UILocalToWorldPosition(position, _canvas->OwnTransform(), *_canvas->ConversionCamera(),
                                              *_a2BCamera, _zDistance);
}

void A2B3DAnimation::InitializeFlyingObject(SceneObject& item, Vector2 start) {
    auto flying = item.Get<IFlying3DObject>();
    if (_overrideLayer) {
        flying->SetLayer(*_overrideLayer);
    }
    flying->Initialize(ToWorld(start), _settings.StartScale * ModelScale());
}

void A2B3DAnimation::UpdateFlyingObjectPosition(SceneObject& item, Vector2 position) {
    item.OwnTransform().SetPosition(ToWorld(position));
}

void A2B3DAnimation::HideFlyingObject(SceneObject& item) {
    auto flying = item.Get<IFlying3DObject>();
    if (auto trail = flying->Trail()) {
        _trails.push_back(trail->WaitUntilDestroyedAsync());
    }
    flying->Release(false);
    item.SetActive(false);
}

}  // namespace Kavo::Core
