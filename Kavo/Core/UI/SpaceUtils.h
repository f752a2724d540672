#pragma once

#include "Kavo/Core/UI/CameraProvider.h"

// Positions that one camera shows, converted to what another one shows.
namespace Kavo::Core::SpaceUtils {

// Returns the point in the units of a rectangle that the UI camera sees; (0, 0, 0) if it misses the rectangle's plane.
// Without a world camera the position is one of an overlay canvas, where it counts as a point of the screen.
Vector3 WorldToUILocalPosition(Vector3 world, const RectTransform& rect, const Handle<Camera>& worldCamera,
                               const Handle<Camera>& uiCamera);
// Returns the point at `distance` in front of the world camera.
Vector3 UILocalToWorldPosition(Vector2 local, const Transform& transform, const Camera& uiCamera,
                               const Camera& worldCamera, float distance);
// Returns the point on the same spot of the screen, `distance` along the other camera's ray, which starts on its near
// plane.
Vector3 FromCameraToOtherCameraSpace(Vector3 world, const Camera& from, const Camera& to, float distance);

// The …ToUiShadowSpace functions move a point of the bingo board or of the UI to `offset` in front of the plane where
// shadows fall.
Vector3 OrthographicToUiShadowSpace(const ICameraProvider& cameras, Vector3 world, float offset);
Vector3 UiToUiShadowSpace(const ICameraProvider& cameras, Vector3 world, float offset);
// A size on the bingo board, multiplied by this, looks as large under the UI camera.
float OrthographicToUiScale(const ICameraProvider& cameras);

}  // namespace Kavo::Core::SpaceUtils
