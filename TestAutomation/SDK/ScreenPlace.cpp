/*
 * Projects scene objects to rectangles on the screen and finds out whether a tap would reach them.
 * Each projection depends on the right camera, so that is picked first. The touch test goes
 * through the simple reasons to refuse before it pays for a hit test at the rectangle's centre.
 */
#include "TestAutomation/SDK/ScreenPlace.h"

#include "Engine/UI/Bounds.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Camera.h"
#include "Engine/UI/Canvas.h"
#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Screen.h"

namespace TestAutomation::ScreenPlace {

// The camera that shows the object. If several see it, that is the last one, which draws over the others.
static Handle<Camera> ViewerOf(const SceneObject& object) {
    auto cameras = Camera::InOrder();
    auto seeing = std::find_if(cameras.rbegin(), cameras.rend(), [&](Camera* each) { return each->Sees(object); });
    return seeing == cameras.rend() ? nullptr : Handle<Camera>(*seeing);
}

static Rect Between(Vector2 a, Vector2 b) {
    return {a.X, a.Y, b.X - a.X, b.Y - a.Y};
}

Rect Of(const SceneObject& object) {
    if (auto canvas = CanvasOf(object)) {
        auto& root = canvas->Root();
        // An overlay canvas is projected without a camera. For other modes the root canvas's own
        // camera comes first, and a viewer is searched only if it has none.
        auto camera = root.Mode == CanvasMode::Overlay ? nullptr : root.Camera ? root.Camera : ViewerOf(object);
        auto corners = object.OwnTransform().WorldCorners();
        // Corners 0 and 2 are opposite: (10, 20) and (110, 70) give a rectangle at (10, 20) of 100
        // by 50.
        return Between(WorldToScreen(corners[0], camera), WorldToScreen(corners[2], camera));
    }
    auto camera = ViewerOf(object);
    if (!camera) {
        return {};
    }
    if (object.Get<SpriteRenderer>()) {
        Bounds bounds(object);
        return Between(WorldToScreen(bounds.Min, camera), WorldToScreen(bounds.Max, camera));
    }
    auto point = WorldToScreen(object.OwnTransform().Position(), camera);
    return {point.X, point.Y, 1, 1};
}

bool IsOnScreen(Vector2 point) {
    auto size = Screen::Current().Size();
    return 0 < point.X && point.X < size.X && 0 < point.Y && point.Y < size.Y;
}

bool IsTouchable(const SceneObject& object) {
    const auto handlerOf = [](const Handle<SceneObject>& start) {
        return FindHandler<&IPointerClick::OnPointerClick>(start);
    };
    auto handler = handlerOf(const_cast<SceneObject*>(&object));
    if (!handler) {
        return false;
    }
    if (auto button = handler->Get<Button>(); button && !button->IsActiveAndEnabled()) {
        return false;
    }
    // A group on any ancestor can shut out the raycasts, so the walk goes up to the root.
    for (const auto* each = &object; each; each = each->Parent()) {
        if (auto group = each->Get<CanvasGroup>(); group && !group->BlocksRaycasts) {
            return false;
        }
    }
    if (!CanvasOf(object)) {
        return true;
    }
    auto hits = Screen::Current().FindHits(Of(object).Centre(), 1);
    // Compares handlers and not objects: a label in front of its button may be hit first, and the
    // tap still counts if both lead to the same handler.
    return !hits.empty() && handlerOf(hits[0].Object) == handler;
}

}  // namespace TestAutomation::ScreenPlace
