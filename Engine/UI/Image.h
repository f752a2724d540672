#pragma once

#include "Engine/Drawing/Painter.h"
#include "Engine/UI/Graphic.h"

namespace Engine {

// A picture in its rectangle. Without one it is a plain rectangle of its colour.
class Image : public Graphic {
public:
    Ref<const Picture> Sprite;
    PictureMode Mode = PictureMode::Simple;
    bool PreserveAspect = true;
    // Sliced: what keeps its size at each side, in the picture's pixels.
    float Left = 0, Right = 0, Top = 0, Bottom = 0;
    // Filled: the part that shows, from 0 to 1. PictureStyle says how origins are counted.
    float Amount = 1;
    FillMethod Method = FillMethod::Radial360;
    int Origin = 2;
    bool Clockwise = true;

    // Makes the rectangle as large as the picture.
    void SetNativeSize();

    Vector2 PreferredSize() const override;
    void Draw(Painter& painter, const Placement& placement) override;

private:
    BOOST_DESCRIBE_CLASS(Image, (Graphic),
                         (Sprite, Mode, PreserveAspect, Left, Right, Top, Bottom, Amount, Method, Origin, Clockwise),
                         (), ())
};

// Pixels made at run time (a profile picture, a snapshot), stretched over the rectangle.
class TextureImage : public Graphic {
public:
    Ref<const Picture> Texture;

    Vector2 PreferredSize() const override;
    void Draw(Painter& painter, const Placement& placement) override;

private:
    BOOST_DESCRIBE_CLASS(TextureImage, (Graphic), (Texture), (), ())
};

}  // namespace Engine
