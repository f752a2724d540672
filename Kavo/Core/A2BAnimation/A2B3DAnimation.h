#pragma once

#include "Engine/UI/Camera.h"
#include "Kavo/Core/A2BAnimation/A2BAnimationBase.h"
#include "Kavo/Core/A2BAnimation/Flying3DObject.h"
#include "Kavo/Core/UI/CameraProvider.h"

namespace Kavo::Core {

// The camera of flying items is on while anybody needs it.
class IA2BCameraSwitch {
public:
    virtual ~IA2BCameraSwitch() = default;
    virtual void TurnOn() = 0;
    virtual void TurnOff() = 0;
};

class A2BCameraSwitch final : public Object, public IA2BCameraSwitch {
public:
    explicit A2BCameraSwitch(const Ref<ICameraProvider>& cameraProvider) : _camera(cameraProvider->A2B3D()) {}
    void TurnOn() override;
    void TurnOff() override;

private:
    Handle<Camera> _camera;
    int _usageCount = 0;
};

// Flies items through the world, where a camera of their own sees them. That camera stays on until the items' trails
// have faded, which may be after the flight.
class A2B3DAnimation final : public A2BAnimationBase<A2B3DAnimation, IFlying3DObject> {
public:
    Task<> PlayAsync(CancellationToken token = {}) override;

    A2B3DAnimation& WithPrefab(Template<Flying3DObject> prefab, Handle<SceneObject> parent);
    A2B3DAnimation& WithA2BCamera(Handle<Camera> camera) { return Set(_a2BCamera, std::move(camera)); }
    A2B3DAnimation& WithCameraSwitch(Ref<IA2BCameraSwitch> cameraSwitch) {
        return Set(_cameraSwitch, std::move(cameraSwitch));
    }
    // How far in front of the camera the items fly.
    A2B3DAnimation& WithZDistance(float distance) { return Set(_zDistance, distance); }
    A2B3DAnimation& WithModelInitialScale(float scale) { return Set(_settings.ModelInitialScale, scale); }
    // Items only turn if this is called with true, whatever the preset says.
    A2B3DAnimation& WithRotation(bool shouldRotate) { return Set(_shouldRotate, shouldRotate); }
    A2B3DAnimation& WithOverrideLayer(int layer) { return Set(_overrideLayer, layer); }

private:
    void ValidateSpecificFields() const override;
    Handle<SceneObject> InstantiateFlyingObject() override;
    void InitializeFlyingObject(SceneObject& item, Vector2 start) override;
    void UpdateFlyingObjectPosition(SceneObject& item, Vector2 position) override;
    void HideFlyingObject(SceneObject& item) override;
    float ModelScale() const override { return _settings.ModelInitialScale; }
    bool ShouldRotate() const override { return _shouldRotate; }

    Vector3 ToWorld(Vector2 position) const;
    Task<> ReleaseCameraAsync();

    Template<Flying3DObject> _prefab;
    Handle<SceneObject> _parent;
    Handle<Camera> _a2BCamera;
    Ref<IA2BCameraSwitch> _cameraSwitch;
    float _zDistance = 10;
    bool _shouldRotate = false;
    std::optional<int> _overrideLayer;
    std::vector<Task<>> _trails;  // one for each arrived item; ends when its trail is gone
};

}  // namespace Kavo::Core
