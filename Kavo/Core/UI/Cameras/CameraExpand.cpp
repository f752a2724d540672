/*
 * Fits two kinds of camera to the screen's shape, each comparing the aspect with the last one it
 * saw and doing nothing while they match. Both reset that to 0 when enabled, which matches no
 * visible screen, so the next update computes anew.
 */
#include "Kavo/Core/UI/Cameras/CameraExpand.h"

namespace Kavo::Core {

COMPONENT(Camera2DExpand);
COMPONENT(CameraFovExpand);

void Camera2DExpand::OnEnabled() {
    Component::OnEnabled();
    _lastAspect = 0;
}

void Camera2DExpand::Update() {
    auto camera = Get<Camera>();
    float aspect = camera->Aspect();
    if (NearlyEqual(std::exchange(_lastAspect, aspect), aspect)) {
        return;
    }
    bool isWider = aspect > ReferenceResolution.X / ReferenceResolution.Y;
    // On 540 by 1920 the aspect is 0.28125, so the height becomes 3840 and the size 19.2.
    float height = isWider ? ReferenceResolution.Y : ReferenceResolution.X / aspect;
    camera->OrthographicSize = height / 2 / static_cast<float>(PixelsPerUnit);
    for (const auto& extra : ExtraCameras) {
        if (extra) {
            extra->OrthographicSize = camera->OrthographicSize;
        }
    }
}

void CameraFovExpand::OnEnabled() {
    Component::OnEnabled();
    Refresh();
}

void CameraFovExpand::LateUpdate() {
    auto camera = Get<Camera>();
    float aspect = camera->Aspect();
    if (NearlyEqual(std::exchange(_lastAspect, aspect), aspect)) {
        return;
    }
    float reference = ReferenceResolution.X / ReferenceResolution.Y;
    // Keeps the horizontal angle of the reference screen. At half its aspect the tangent of 25
    // degrees doubles, which turns 50 into about 86.
    camera->FieldOfView = aspect < reference
                              ? 2 * std::atan(reference * std::tan(VerticalFov / 2 * Radians) / aspect) / Radians
                              : VerticalFov;
}

}  // namespace Kavo::Core
