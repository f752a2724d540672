/*
 * Draws the sprites of a stage, as a camera sees them, into the rectangle of an interface graphic.
 * They are sorted first, then drawn inside a mask of that rectangle.
 */
#include "Engine/UI/CameraImage.h"

#include "Engine/Drawing/Painter.h"
#include "Engine/UI/Camera.h"
#include "Engine/UI/Screen.h"
#include "Engine/UI/SpriteRenderer.h"

namespace Engine {

COMPONENT(CameraImage);

void CameraImage::Draw(Painter& painter, const Placement& placement) {
    if (!Camera || !Stage) {
        return;
    }
    // The camera looks at the whole screen; its view is as high here as the rectangle.
    const auto rect = OwnTransform().Rect();
    const auto screen = Engine::Screen::Current().Size();
    const auto scale = rect.Height / screen.Y;
    // Read it from the right: world to screen pixels, shrunk around the rectangle's centre, then
    // to where the graphic is drawn. On a screen of 1080 x 1920, a rectangle 480 high gives scale
    // 0.25 and a view 270 wide; a narrower rectangle cuts its sides.
    const auto toFrame = placement.ToScreen *
                         Matrix4::Compose(Vector3(rect.Centre() - screen * (scale / 2)), {}, {scale, scale, scale}) *
                         Camera->ToScreen();

    auto sprites = Stage->AllInChildren<SpriteRenderer>();
    std::ranges::stable_sort(sprites, {}, [this](const Handle<SpriteRenderer>& sprite) {
        // Within a sorting order the farthest sprite comes first, so that nearer ones cover it.
        return std::pair(sprite->SortingOrder, -Camera->DepthOf(sprite->OwnTransform().Position()));
    });
    painter.PushMask(placement.ToScreen, rect);
    for (const auto& sprite : sprites) {
        sprite->Draw(painter, {.ToScreen = toFrame * sprite->OwnTransform().LocalToWorld(),
                               .Alpha = placement.Alpha * Tint().A,
                               .Effects = sprite->Look.Empty() ? nullptr : &sprite->Look});
    }
    painter.PopMask();
}

}  // namespace Engine
