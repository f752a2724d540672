/*
 * Draws pictures into the rectangle of their object and reports the picture's size as the
 * preferred one, or zero without a picture. An Image without a sprite still paints its rectangle
 * in its tint, while a TextureImage without a texture paints nothing.
 */
#include "Engine/UI/Image.h"

namespace Engine {

COMPONENT(Image);
COMPONENT(TextureImage);

void Image::SetNativeSize() {
    if (Sprite) {
        OwnTransform().SetSize(Sprite->Size());
    }
}

Vector2 Image::PreferredSize() const {
    return Sprite ? Sprite->Size() : Vector2();
}

void Image::Draw(Painter& painter, const Placement& placement) {
    if (!Sprite) {
        painter.DrawShape(placement, Area(), {.Fill = Tint()});
        return;
    }
    // The aspect is kept only for Simple and Filled; other modes use the whole rectangle.
    painter.DrawPicture(
        placement, Area(), *Sprite,
        {.Tint = Tint(),
         .Mode = Mode,
         .PreserveAspect = PreserveAspect && (Mode == PictureMode::Simple || Mode == PictureMode::Filled),
         .Left = Left,
         .Right = Right,
         .Top = Top,
         .Bottom = Bottom,
         .Amount = Amount,
         .Method = Method,
         .Origin = Origin,
         .Clockwise = Clockwise});
}

Vector2 TextureImage::PreferredSize() const {
    return Texture ? Texture->Size() : Vector2();
}

void TextureImage::Draw(Painter& painter, const Placement& placement) {
    if (Texture) {
        painter.DrawPicture(placement, Area(), *Texture, {.Tint = Tint()});
    }
}

}  // namespace Engine
