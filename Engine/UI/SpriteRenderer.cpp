/*
 * Draws a picture in world units, laid out so that its pivot is at the object's origin.
 */
#include "Engine/UI/SpriteRenderer.h"

#include "Engine/Drawing/Painter.h"

namespace Engine {

COMPONENT(SpriteRenderer);
COMPONENT(SortingGroup);

Rect SpriteRenderer::Area() const {
    Vector2 size = Size;
    if (size == Vector2() && Sprite) {
        // 16 pixels at 100 a unit make 0.16 units.
        size = Sprite->Size() / PixelsPerUnit;
    }
    return {-Pivot.X * size.X, -Pivot.Y * size.Y, size.X, size.Y};
}

void SpriteRenderer::Draw(Painter& painter, const Placement& placement) {
    if (!Sprite) {
        return;
    }
    if (!FlipX && !FlipY) {
        painter.DrawPicture(placement, Area(), *Sprite, {.Tint = Tint()});
        return;
    }
    // The scale of -1 mirrors around the pivot: with Pivot.X = 0, a width of 2 goes from 0..2 to
    // -2..0.
    auto flipped = placement;
    flipped.ToScreen =
        placement.ToScreen * Matrix4::Compose({}, {}, {FlipX ? -1.0f : 1.0f, FlipY ? -1.0f : 1.0f, 1.0f});
    painter.DrawPicture(flipped, Area(), *Sprite, {.Tint = Tint()});
}

}  // namespace Engine
