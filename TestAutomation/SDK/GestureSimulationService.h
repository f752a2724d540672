#pragma once

#include "TestAutomation/SDK/ScreenPlace.h"
#include "TestAutomation/Services/VisualFxService.h"

namespace TestAutomation {

// Simulates fingers on the screen. The objects that they touch get the same events as from real fingers, at once or
// spread over real time. If there is nothing to touch, this throws an InvalidOperationError.
class GestureSimulationService : public Object {
public:
    explicit GestureSimulationService(Ref<VisualFxService> marks) : _marks(std::move(marks)) {}

    void Click(Vector2 point);
    // Ends without a click.
    Task<> LongClick(Vector2 point, double seconds);
    // Both ends have to lie on the same object.
    void Swipe(Vector2 from, Vector2 to);
    Task<> Drag(Vector2 from, Vector2 to, double seconds);

    // A finger at a point, with what lies below it.
    static PointerEvent EventAt(int finger, Vector2 point);

private:
    struct Path {
        PointerEvent Begin;
        PointerEvent End;
    };
    PointerEvent Touch(Vector2 point);
    Path Trace(Vector2 from, Vector2 to, std::string_view gesture);

    Ref<VisualFxService> _marks;
    int _lastFinger = 0;
};

}  // namespace TestAutomation
