/*
 * Draws a disc for each synthetic finger, found again by the finger's id, and reuses discs through
 * a pool. An ended disc changes colour, fades and goes back to the pool when the fade is over. The
 * discs hang below one canvas, made on first use and again once it is gone.
 */
#include "TestAutomation/Services/VisualFxService.h"

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Canvas.h"

namespace TestAutomation {

static constexpr Colour PressedColour{0, 1, 1, 1};
static constexpr Colour ReleasedColour{1, 0, 1, 1};

// Creates a disc that takes no taps.
Handle<Shape> VisualFxService::CreateMark() {
    constexpr float Size = 100;
    auto object = SceneObject::Create("PointerDownFX", _canvas.Get(), false);
    auto mark = object->Add<Shape>();
    // The canvas is sorted far to the front, so a disc that took raycasts could catch the next tap
    // at its place.
    mark->RaycastTarget = false;
    mark->Radius = Size / 2;
    object->OwnTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    object->OwnTransform().SetSize({Size, Size});
    return mark;
}

void VisualFxService::Place(const Handle<Shape>& mark, Vector2 position, Colour colour) const {
    // Both colours have an alpha of 1, which also brings back a pooled disc that had faded to 0.
    mark->Colour = colour;
    mark->OwnTransform().SetPosition(Vector3(position));
    mark->Owner().MoveToTop();
}

void VisualFxService::BeginFX(int fingerId, Vector2 position) {
    // There is no canvas at first, nor after the scene that held it is gone.
    if (!_canvas) {
        // The old discs went with their canvas. The new canvas has to stand before the pool is
        // asked, as CreateMark puts discs below it.
        _pool.Clear();
        _active.clear();
        _canvas = SceneObject::Create("VisualFxCanvas");
        _canvas->Add<Canvas>()->SortingOrder = 2000;
    }
    auto mark = _pool.Get();
    Place(mark, position, PressedColour);
    _active[fingerId] = mark;
}

void VisualFxService::MovedFX(int fingerId, Vector2 position) {
    if (auto mark = _active.find(fingerId); mark != _active.end() && mark->second) {
        mark->second->OwnTransform().SetPosition(Vector3(position));
    }
}

void VisualFxService::EndedFX(int fingerId, Vector2 position) {
    auto found = _active.find(fingerId);
    if (found == _active.end()) {
        return;
    }
    auto mark = found->second;
    _active.erase(found);
    if (mark) {
        Place(mark, position, ReleasedColour);
        Tween::Fade(mark, 0, FadeSeconds)
            .Eased(Ease::InCubic)
            .OnComplete([weak = Weak<VisualFxService>(Self(this)), mark] {
                // During the fade the service may go, or the scene with the disc; then nothing is
                // given back.
                if (auto self = weak.lock(); self && mark) {
                    self->_pool.Release(mark);
                }
            });
    }
}

void VisualFxService::Dispose() {
    Destroy(_canvas);
    _canvas = nullptr;
}

}  // namespace TestAutomation
