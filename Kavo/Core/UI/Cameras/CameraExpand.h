#pragma once

#include "Engine/UI/Camera.h"

namespace Kavo::Core {

// Keeps what the orthographic camera beside it sees at least as large as the reference screen, whatever the shape of
// the real one. It acts only when the screen's shape changes; in between others may zoom.
class Camera2DExpand : public Component {
public:
    Vector2 ReferenceResolution{1080, 1920};
    int PixelsPerUnit = 100;
    std::vector<Handle<Camera>> ExtraCameras;  // these cameras get the same view

    void OnEnabled() override;
    void Update() override;

private:
    float _lastAspect = 0;

    BOOST_DESCRIBE_CLASS(Camera2DExpand, (Component), (ReferenceResolution, PixelsPerUnit, ExtraCameras), (), ())
};

// Widens the field of view of the perspective camera beside it on screens that are narrower than the reference screen.
class CameraFovExpand : public Component {
public:
    float VerticalFov = 50;  // on the reference screen
    Vector2 ReferenceResolution{1080, 1920};

    // Sets the field of view anew. Call this when somebody else may have changed the camera.
    void Refresh() { _lastAspect = 0; }

    void OnEnabled() override;
    void LateUpdate() override;

private:
    float _lastAspect = 0;

    BOOST_DESCRIBE_CLASS(CameraFovExpand, (Component), (VerticalFov, ReferenceResolution), (), ())
};

}  // namespace Kavo::Core
