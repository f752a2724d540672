#include "TestAutomation/Input/InputSimulationService.h"

#include "Base/Text.h"
#include "TestAutomation/Errors.h"

namespace TestAutomation {

template <auto Method>
static void Tell(const Handle<SceneObject>& object, const PointerEvent& event) {
    RunReporting([&] { Send<Method>(object, event); });
}

static std::optional<std::string> PathOf(const Handle<SceneObject>& object) {
    return object ? std::optional(object->Path()) : std::nullopt;
}

std::string InputSimulationService::TextOf(Vector2 point) {
    return Text::Format("({0}, {1})", Text::Fixed(point.X, 2), Text::Fixed(point.Y, 2));
}

Task<> InputSimulationService::Pause(double seconds, std::function<bool()> isAbandoned) {
    for (; seconds > 0 && !isAbandoned(); seconds -= 1) {
        co_await Delay(std::min(seconds, 1.0), {}, Time::Real);
    }
}

// Throws unless the object with this path is the topmost hit.
static void CheckOverlap(const std::string& path, const std::vector<Hit>& hits) {
    if (path.empty() || (!hits.empty() && hits[0].Object->Path() == path)) {
        return;
    }
    std::string above;
    for (std::size_t i = 0; i < hits.size(); i++) {
        auto each = hits[i].Object->Path();
        if (each == path) {
            throw TestAutomationException(
                ErrorKinds::Overlapped,
                Text::Format("Target SceneObject {0} is overlapped by {1} objects.\n{2}", path, i, above));
        }
        above += Text::Format("{0}: {1}\n", i, each);
    }
    throw TestAutomationException(ErrorKinds::NoRaycastTarget,
                                  "There is no raycast target on target SceneObject. Objects in raycast:\n" + above);
}

Task<ClickResult> InputSimulationService::SimulateInput(InputData input) {
    auto event = GestureSimulationService::EventAt(_inputRequestId - 1, input.StartPosition);
    CheckOverlap(input.FullPathToCheckOverlap, RaycastAll(input.StartPosition));
    _inputRequestId--;
    _marks->BeginFX(event.Pointer, event.Position);

    // The pressed object may be gone before the answer is written.
    auto pressed = FindHandler<&IPointerDown::OnPointerDown>(event.Target);
    auto pressedPath = PathOf(pressed);
    event.ClickObject = FindHandler<&IPointerClick::OnPointerClick>(event.Target);
    event.PressObject = pressed ? pressed : event.ClickObject;
    event.DragObject = FindHandler<&IDraggable::OnDrag>(event.Target);
    Tell<&IPointerDown::OnPointerDown>(pressed, event);

    const auto move = input.TargetPosition - input.StartPosition;
    if (input.InputTimeMs <= 0) {
        co_await Pause(0.2, input.IsAbandoned);
    } else if (input.TargetPosition != Vector2()) {
        if (move.Length() > 10) {
            event = co_await SimulateDrag(event, move, input.InputTimeMs / 1000, input.IsAbandoned);
            Tell<&IDraggable::OnDrop>(event.Target, event);
        } else {
            co_await Pause(std::floor(input.InputTimeMs) / 1000, input.IsAbandoned);
        }
    }

    _marks->EndedFX(event.Pointer, event.Position);
    Tell<&IPointerUp::OnPointerUp>(event.PressObject, event);
    // The object that would have taken the click may be gone or hidden by now.
    auto clicked = event.ClickObject && !event.ClickObject->IsEnding()
                       ? FindHandler<&IPointerClick::OnPointerClick>(event.ClickObject)
                       : nullptr;
    auto clickedPath = PathOf(clicked);
    Tell<&IPointerClick::OnPointerClick>(clicked, event);
    co_return {.Position = TextOf(event.Position),
               .PressedSceneObjectPath = pressedPath,
               .ClickedSceneObjectPath = clickedPath,
               .IsClicked = clickedPath || pressedPath};
}

Task<PointerEvent> InputSimulationService::SimulateDrag(PointerEvent event, Vector2 move, double seconds,
                                                        std::function<bool()> isAbandoned) {
    const auto start = event.Position;
    event.Delta = move;
    // A list decides by the finger's way so far whether the drag is for it, so it is asked with the whole way.
    auto moved = event;
    moved.Position += move;
    event.DragObject = FindDragged(event.DragObject, moved);
    Tell<&IDraggable::OnPotentialDrag>(event.DragObject, event);
    event.IsDragging = true;
    // A button inside a list is let go when the list begins to move.
    if (event.PressObject != event.DragObject) {
        Tell<&IPointerUp::OnPointerUp>(std::exchange(event.PressObject, nullptr), event);
    }
    Tell<&IDraggable::OnBeginDrag>(event.DragObject, event);

    const auto moveTo = [&](float progress) {
        auto point = start + move * progress;
        event.Delta = point - event.Position;
        event.Position = point;
        _marks->MovedFX(event.Pointer, point);
        Tell<&IDraggable::OnDrag>(event.DragObject, event);
    };
    // A step each 100 ms, so that a drag of 200 ms takes two seconds: scripts are timed for it.
    const double step = 0.01 / seconds;
    for (double progress = 0; progress < 1 && !isAbandoned();) {
        moveTo(static_cast<float>(progress));
        progress += step;
        if (progress < 1) {
            co_await Pause(0.1, isAbandoned);
        }
    }
    moveTo(1);
    event.IsDragging = false;
    Tell<&IDraggable::OnEndDrag>(event.DragObject, event);
    co_return event;
}

}  // namespace TestAutomation
