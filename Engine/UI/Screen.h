#pragma once

#include "Engine/UI/DrawOrder.h"
#include "Engine/UI/PointerInput.h"

namespace Engine {

class Painter;

// What the player looks at and touches: its size in pixels, the pointers on it, and the scene as it is drawn. There is
// one with each scene. It lays out in every frame's layout stage; whoever has a window or wants a picture calls Paint.
class Screen final : public Object {
public:
    static Screen& Current();
    void Created() override;

    Vector2 Size() const { return _size; }
    // When this returns, every canvas has taken over the size.
    void SetSize(Vector2 size);
    PointerInput& Pointers() { return _pointers; }

    // The scene as it stands, without advancing it: begins the painter's frame and fills it.
    void Paint(Painter& painter);
    // Where a finger would tap an object: the middle of its rectangle, or of the first graphic below if it has no size.
    Vector2 PointOf(const SceneObject& object) const;
    // Press and release there, delivered at once. Gives what took the tap, if anything did.
    Handle<SceneObject> Tap(Vector2 point);
    // What catches taps at a point, topmost first.
    std::vector<Hit> FindHits(Vector2 point, std::size_t atMost = SIZE_MAX);

private:
    void OnInput();
    void OnLayout();
    void OnEndOfFrame();
    bool IsHit(const DrawOrder::Item& item, Vector2 point) const;

    Vector2 _size = ReferenceScreen;
    PointerInput _pointers;
    DrawOrder _order;
    std::vector<Subscription> _stages;
};

}  // namespace Engine
