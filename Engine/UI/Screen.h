#pragma once

#include "Engine/UI/PointerInput.h"

namespace Engine {

class Painter;

// What the player looks at and touches: its size in pixels, the pointers on it, and the scene as it is drawn. One a
// process, made after the scene; it lays out in each frame's layout stage. Whoever has a window calls Paint.
class Screen final : public Object {
public:
    explicit Screen(Vector2 size = {1080, 1920});
    ~Screen() override;
    void Created() override;
    static Screen& Current();

    Vector2 Size() const { return _size; }
    // Every canvas has its new size on return.
    void SetSize(Vector2 size);
    PointerInput& Pointers() { return _pointers; }

    // Draws the scene as it stands, without advancing it, into a painter that was begun here with Size().
    void Paint(Painter& painter);

private:
    void OnInput();
    void OnLayout();
    void OnEndOfFrame();

    Vector2 _size;
    PointerInput _pointers;
    std::vector<Subscription> _stages;
};

}  // namespace Engine
