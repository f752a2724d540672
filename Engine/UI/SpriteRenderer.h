#pragma once

#include "Engine/Drawing/Picture.h"
#include "Engine/UI/Graphic.h"

namespace Engine {

// A picture in the world, seen by cameras. 100 of its pixels are a world unit, unless it has a size.
class SpriteRenderer : public Graphic {
public:
    static constexpr float PixelsPerUnit = 100;

    SpriteRenderer() { RaycastTarget = false; }

    Ref<const Picture> Sprite;
    Vector2 Size;  // (0, 0): the picture's own
    Vector2 Pivot{0.5f, 0.5f};
    int SortingOrder = 0;
    bool FlipX = false;
    bool FlipY = false;

    Engine::Rect Area() const override;
    void Draw(Painter& painter, const Placement& placement) override;

private:
    BOOST_DESCRIBE_CLASS(SpriteRenderer, (Graphic), (Sprite, Size, Pivot, SortingOrder, FlipX, FlipY), (), ())
};

// The sprites below it are sorted among themselves, and as one with the rest of the world.
class SortingGroup : public Component {
public:
    int SortingOrder = 0;

private:
    BOOST_DESCRIBE_CLASS(SortingGroup, (Component), (SortingOrder), (), ())
};

}  // namespace Engine
