/*
 * A point passes from one camera to another through the screen or the viewport: the first camera
 * projects it there, and the second puts it back into space at a given depth. The two shadow
 * functions differ only in the camera that the point comes from.
 */
#include "Kavo/Core/UI/SpaceUtils.h"

namespace Kavo::Core::SpaceUtils {

Vector3 WorldToUILocalPosition(Vector3 world, const RectTransform& rect, const Handle<Camera>& worldCamera,
                               const Handle<Camera>& uiCamera) {
    auto screen = worldCamera ? worldCamera->WorldToScreen(world) : world;
    return Vector3(ScreenToLocal(rect, {screen.X, screen.Y}, uiCamera).value_or(Vector2()), 0);
}

Vector3 UILocalToWorldPosition(Vector2 local, const Transform& transform, const Camera& uiCamera,
                               const Camera& worldCamera, float distance) {
    auto screen = uiCamera.WorldToScreen(transform.ToWorld({local, 0}));
    return worldCamera.ScreenToWorld({screen.X, screen.Y, distance});
}

Vector3 FromCameraToOtherCameraSpace(Vector3 world, const Camera& from, const Camera& to, float distance) {
    auto viewport = from.WorldToViewport(world);
    auto ray = to.ViewportRay({viewport.X, viewport.Y});
    return ray.Origin + ray.Direction * distance;
}

Vector3 OrthographicToUiShadowSpace(const ICameraProvider& cameras, Vector3 world, float offset) {
    // ZDepth less offset is the way along the UI camera's ray: at a depth of 100, an offset of 10
    // gives 90.
    return FromCameraToOtherCameraSpace(world, *cameras.Orthographic(), *cameras.UI(),
                                        cameras.ShadowCameraView()->ZDepth() - offset);
}

Vector3 UiToUiShadowSpace(const ICameraProvider& cameras, Vector3 world, float offset) {
    return FromCameraToOtherCameraSpace(world, *cameras.UI(), *cameras.UI(),
                                        cameras.ShadowCameraView()->ZDepth() - offset);
}

float OrthographicToUiScale(const ICameraProvider& cameras) {
    // With a UI size of 10 and a board size of 5 this is 2: the UI camera shows twice as much, so
    // things must be twice as large.
    return cameras.UI()->OrthographicSize / cameras.Orthographic()->OrthographicSize;
}

}  // namespace Kavo::Core::SpaceUtils
