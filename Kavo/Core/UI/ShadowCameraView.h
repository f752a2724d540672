#pragma once

#include "Engine/UI/Camera.h"

namespace Kavo::Core {

// The camera of the shadows that flying things cast on the UI, and the depth at which those lie.
class ShadowCameraView : public Component {
public:
    void SetCameraEnableState(bool isEnabled) { _camera->SetEnabled(isEnabled); }
    const Handle<SceneObject>& CenterPoint() const { return _center; }
    float ZDepth() const { return _center->OwnTransform().LocalPosition().Z; }

private:
    Handle<Camera> _camera;
    Handle<SceneObject> _center;

    BOOST_DESCRIBE_CLASS(ShadowCameraView, (Component), (), (), (_camera, _center))
};

}  // namespace Kavo::Core
