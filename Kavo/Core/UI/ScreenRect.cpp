/*
 * Converts two opposite world corners of a rectangle to screen points and takes their difference
 * as its size.
 */
#include "Kavo/Core/UI/ScreenRect.h"

#include "Engine/UI/Camera.h"
#include "Engine/UI/Canvas.h"
#include "Engine/UI/Screen.h"

namespace Kavo::Core {

Rect ScreenRectOf(const RectTransform& rect) {
    auto canvas = CanvasOf(rect.Owner());
    auto camera = canvas ? canvas->ConversionCamera() : nullptr;
    // An overlay canvas has no camera either, but its corners can still be converted.
    if (canvas && !camera && canvas->Root().Mode != CanvasMode::Overlay) {
        Vector2 size = Screen::Current().Size();
        return {0, 0, size.X, size.Y};
    }
    auto corners = rect.WorldCorners();
    Vector2 low = WorldToScreen(corners[0], camera);
    Vector2 size = WorldToScreen(corners[2], camera) - low;
    return {low.X, low.Y, size.X, size.Y};
}

}  // namespace Kavo::Core
