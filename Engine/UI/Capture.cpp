/*
 * Draws one object and everything active below it into a picture of its own. Take() brings the
 * layout up to date, maps the area onto the picture and starts Draw(), which walks down the tree
 * with alpha and masks; the renderer then gives the pixels. The tools come from Use(), or are made
 * by the first Take() that has none.
 */
#include "Engine/UI/Capture.h"

#include "Engine/Drawing/Renderer.h"
#include "Engine/Scene/Scene.h"
#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Graphic.h"
#include "Engine/UI/Mask.h"

namespace Engine {

struct Capture::Tools {
    Engine::Painter Painter;
    Engine::Renderer Renderer;
};

Capture::~Capture() = default;

Capture& Capture::Current() {
    return Scene::Current().Part<Capture>();
}

void Capture::Use(Painter& painter, Renderer& renderer) {
    // Keeps only the addresses, so both must live as long as pictures are taken with them.
    _painter = &painter;
    _renderer = &renderer;
}

static void Draw(Painter& painter, const SceneObject& object, const Matrix4& toPicture, float alpha) {
    if (!object.IsActiveInHierarchy()) {
        return;
    }
    if (auto group = object.Get<CanvasGroup>(); group && group->IsEnabled()) {
        // Multiplies down the tree: a group at 0.5 inside another at 0.5 draws at 0.25.
        alpha *= group->Alpha;
    }
    const auto toScreen = toPicture * object.OwnTransform().LocalToWorld();
    for (const auto& graphic : object.All<Graphic>()) {
        if (graphic->IsEnabled()) {
            graphic->Draw(
                painter,
                {.ToScreen = toScreen, .Alpha = alpha, .Effects = graphic->Look.Empty() ? nullptr : &graphic->Look});
        }
    }
    const auto mask = object.Get<Mask>();
    const bool isMasked = mask && mask->IsEnabled();
    if (isMasked) {
        painter.PushMask(toScreen, object.OwnTransform().Rect(),
                         {.Left = mask->Left,
                          .Right = mask->Right,
                          .Top = mask->Top,
                          .Bottom = mask->Bottom,
                          .Softness = mask->Softness,
                          .Radius = mask->Radius});
    }
    // Children come after the object's own graphics and so lie on top. The mask cuts only them,
    // and is taken off once the last one is drawn.
    for (const auto& child : object.Children()) {
        Draw(painter, *child, toPicture, alpha);
    }
    if (isMasked) {
        painter.PopMask();
    }
}

Pixels Capture::Take(const RectTransform& area, int width, int height) {
    if (!_renderer) {
        _own = std::make_unique<Tools>();
        Use(_own->Painter, _own->Renderer);
    }
    RebuildAllLayouts();
    const auto rect = area.Rect();
    const Vector3 scale(static_cast<float>(width) / rect.Width, static_cast<float>(height) / rect.Height, 1);
    // Moves the area's lower left corner to 0 and scales it to the picture: an area 200 wide from
    // X = -100, in a picture 400 wide, has scale 2 and shift 200, so its left edge lands on -200 +
    // 200 = 0.
    const auto toPicture = Matrix4::Compose({-rect.X * scale.X, -rect.Y * scale.Y, 0}, {}, scale) * area.WorldToLocal();
    _painter->Begin(width, height, scale.X);
    // Starts at full alpha, so groups and masks above the area have no effect on the picture.
    Draw(*_painter, area.Owner(), toPicture, 1);
    return _renderer->Capture(*_painter);
}

}  // namespace Engine
