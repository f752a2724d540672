/*
 * Turns taps, holds and drags into pointer events for the objects below a point. A gesture first
 * raycasts, and if nothing is hit it throws before a mark is shown or an event sent. Then it takes
 * the next finger number, shows its mark and tells the objects it found, which stay the receivers
 * to the end without a second raycast. The number is counted per service, so gestures that overlap
 * in time keep their marks apart.
 */
#include "TestAutomation/SDK/GestureSimulationService.h"

#include "Base/Text.h"

namespace TestAutomation {

// As with real fingers, an error of what was touched is reported and costs that call only.
template <auto Method>
static void Tell(const Handle<SceneObject>& object, const PointerEvent& event) {
    RunReporting([&] { SendUp<Method>(object, event); });
}

static InvalidOperationError NothingAt(std::string_view which, Vector2 point) {
    return InvalidOperationError(Text::Format("No object is found by raycast {0}({1}, {2})", which, point.X, point.Y));
}

// Does not throw if nothing is hit but leaves `Target` unset, so Touch and Trace check it before
// they go on.
PointerEvent GestureSimulationService::EventAt(int finger, Vector2 point) {
    PointerEvent event{.Pointer = finger, .Position = point, .PressPosition = point};
    auto hits = RaycastAll(point);
    if (!hits.empty()) {
        event.Target = hits[0].Object;
        event.Camera = hits[0].Camera;
    }
    return event;
}

PointerEvent GestureSimulationService::Touch(Vector2 point) {
    // The number is only tried here and taken once something is hit: the first gesture that
    // succeeds is finger 1, and a miss uses up none.
    auto event = EventAt(_lastFinger + 1, point);
    if (!event.Target) {
        throw NothingAt("", point);
    }
    _lastFinger++;
    _marks->BeginFX(event.Pointer, point);
    return event;
}

void GestureSimulationService::Click(Vector2 point) {
    auto event = Touch(point);
    _marks->EndedFX(event.Pointer, point);
    Tell<&IPointerDown::OnPointerDown>(event.Target, event);
    Tell<&IPointerClick::OnPointerClick>(event.Target, event);
    Tell<&IPointerUp::OnPointerUp>(event.Target, event);
}

Task<> GestureSimulationService::LongClick(Vector2 point, double seconds) {
    auto event = Touch(point);
    Tell<&IPointerDown::OnPointerDown>(event.Target, event);
    // Real time, so that a paused or slowed game does not stretch the hold.
    co_await Delay(seconds, {}, Time::Real);
    _marks->EndedFX(event.Pointer, point);
    Tell<&IPointerUp::OnPointerUp>(event.Target, event);
}

GestureSimulationService::Path GestureSimulationService::Trace(Vector2 from, Vector2 to, std::string_view gesture) {
    // Both ends carry the same number, as they are one finger at two moments.
    Path path{EventAt(_lastFinger + 1, from), EventAt(_lastFinger + 1, to)};
    if (!path.Begin.Target) {
        throw NothingAt("(FromObject):", from);
    }
    if (!path.End.Target) {
        throw NothingAt("(ToObject):", to);
    }
    // Even an object and its own child count as different here.
    if (path.Begin.Target != path.End.Target) {
        throw InvalidOperationError(Text::Format("Trying to {0} objects with intersection (From):({1}) (To:)({2})",
                                                 gesture, path.Begin.Target->Path(), path.End.Target->Path()));
    }
    _lastFinger++;
    // EventAt took `to` for the press position. For a path from (100, 200) to (100, 500), the end
    // now says pressed at (100, 200) and moved by (0, 300).
    path.End.PressPosition = from;
    path.End.Delta = to - from;
    path.Begin.IsDragging = path.End.IsDragging = true;
    auto innermost = FindHandler<&IDraggable::OnDrag>(path.Begin.Target);
    // Gets the end event, since that one holds the movement. Both events then name the same
    // object, so begin, drag and end reach one receiver.
    path.Begin.DragObject = path.End.DragObject = FindDragged(innermost, path.End);
    _marks->BeginFX(path.Begin.Pointer, from);
    return path;
}

void GestureSimulationService::Swipe(Vector2 from, Vector2 to) {
    auto path = Trace(from, to, "swipe");
    _marks->MovedFX(path.End.Pointer, to);
    _marks->EndedFX(path.End.Pointer, to);
    Tell<&IDraggable::OnBeginDrag>(path.Begin.DragObject, path.Begin);
    Tell<&IDraggable::OnDrag>(path.End.DragObject, path.End);
    Tell<&IDraggable::OnEndDrag>(path.End.DragObject, path.End);
}

Task<> GestureSimulationService::Drag(Vector2 from, Vector2 to, double seconds) {
    auto path = Trace(from, to, "drag");
    Tell<&IDraggable::OnBeginDrag>(path.Begin.DragObject, path.Begin);
    // With 2 seconds, the drag begins at 0, makes its whole way in one step at 1 and ends at 2.
    co_await Delay(seconds / 2, {}, Time::Real);
    _marks->MovedFX(path.End.Pointer, to);
    Tell<&IDraggable::OnDrag>(path.End.DragObject, path.End);
    co_await Delay(seconds / 2, {}, Time::Real);
    _marks->EndedFX(path.End.Pointer, to);
    Tell<&IDraggable::OnEndDrag>(path.End.DragObject, path.End);
}

}  // namespace TestAutomation
