/*
 * Presses, moves, releases and scrolls wait in a queue until Deliver turns them, in order, into
 * calls on handlers in the scene. A press picks its handlers and keeps them in a shared record in
 * _held until Release, so moves reach the dragged object wherever the pointer has gone by then.
 * Keys, typed text, the press flag and each pointer's movement are there for polling until
 * EndFrame clears them, so EndFrame has to come after whatever reads them.
 */
#include "Engine/UI/PointerInput.h"

#include "Engine/UI/Camera.h"
#include "Engine/UI/Screen.h"

namespace Engine {

namespace {

// An error of a handler costs that call only: whoever took Down still gets Up.
template <auto Method>
void Tell(const Handle<SceneObject>& object, const PointerEvent& event) {
    RunReporting([&] { Send<Method>(object, event); });
}

}  // namespace

void PointerInput::PressKey(std::string key) {
    _keys.push_back(std::move(key));
}

void PointerInput::Deliver() {
    // The queue is taken out before the loop, so input that a handler adds waits for another
    // Deliver and can't upset this iteration.
    for (const auto& raw : std::exchange(_queue, {})) {
        switch (raw.What) {
            case Kind::Press:
                OnPress(raw);
                break;
            case Kind::Move:
                OnMove(raw);
                break;
            case Kind::Release:
                if (auto held = Find(raw.Pointer)) {
                    Release(held, raw.Position);
                }
                break;
            case Kind::Scroll:
                OnScroll(raw);
                break;
            case Kind::Cancel:
                // Release erases from _held, so this takes the front entry again and again instead
                // of iterating.
                while (!_held.empty()) {
                    Release(_held.front(), std::nullopt);
                }
                break;
        }
    }
}

void PointerInput::OnPress(const Raw& raw) {
    // The release of the last press was missed, as when it happened outside of the window.
    if (auto forgotten = Find(raw.Pointer)) {
        Release(forgotten, std::nullopt);
    }
    auto held = std::make_shared<Held>();
    // Entered before any handler is told, so Pointers and IsPressed already count this press
    // inside OnPointerDown.
    _held.push_back(held);
    _pressBegan = true;

    auto& event = held->Event;
    event.Pointer = raw.Pointer;
    event.Position = event.PressPosition = raw.Position;
    Aim(event);
    // Needs the target that Aim has just set. The three handlers may be different objects: a row
    // can take the click while the list around it takes the drag.
    event.ClickObject = FindHandler<&IPointerClick::OnPointerClick>(event.Target);
    event.DragObject = FindHandler<&IDraggable::OnDrag>(event.Target);
    event.PressObject = FindHandler<&IPointerDown::OnPointerDown>(event.Target);
    if (!event.PressObject) {
        // A handler of Click alone also counts as pressed, so it too is let go when a drag begins
        // elsewhere.
        event.PressObject = event.ClickObject;
    }
    Tell<&IDraggable::OnPotentialDrag>(event.DragObject, event);
    Tell<&IPointerDown::OnPointerDown>(event.PressObject, event);
}

void PointerInput::OnMove(const Raw& raw) {
    auto held = Find(raw.Pointer);
    if (!held) {
        return;
    }
    auto& event = held->Event;
    event.Delta = raw.Position - event.Position;
    event.Position = raw.Position;
    // Delta is the step of one event, FrameDelta their sum: moves from 0 to 3 and to 10 give steps
    // of 3 and 7, and 10 for the frame.
    held->FrameDelta += event.Delta;
    if (!event.DragObject) {
        return;
    }
    if (!event.IsDragging) {
        // Measured in a straight line from the press, not along the path, so trembling on the spot
        // starts nothing. Exactly 10 pixels is enough.
        if ((event.Position - event.PressPosition).Length() < DragThreshold) {
            return;
        }
        event.IsDragging = true;
        // The direction is known only now, so the drag may pass to another object, which first
        // gets the OnPotentialDrag that the press sent to the earlier one.
        if (auto dragged = FindDragged(event.DragObject, event); dragged != event.DragObject) {
            event.DragObject = dragged;
            Tell<&IDraggable::OnPotentialDrag>(dragged, event);
        }
        // A button inside a list is let go when the list begins to move.
        if (event.PressObject != event.DragObject) {
            // PressObject is null from here on, so the release doesn't send a second Up.
            Tell<&IPointerUp::OnPointerUp>(std::exchange(event.PressObject, nullptr), event);
        }
        Tell<&IDraggable::OnBeginDrag>(event.DragObject, event);
    }
    Tell<&IDraggable::OnDrag>(event.DragObject, event);
}

// The record is taken by value, so it outlives its removal from _held, even when the caller passed
// an element of _held.
void PointerInput::Release(Ref<Held> held, std::optional<Vector2> position) {
    std::erase(_held, held);
    auto& event = held->Event;
    // Without a position the pointer stays where it was and Delta is zero.
    event.Delta = position.value_or(event.Position) - event.Position;
    event.Position += event.Delta;
    Aim(event);
    // Up may change what lies under the pointer; a click is decided by what was there before.
    bool isClick = position && !event.IsDragging && event.ClickObject &&
                   FindHandler<&IPointerClick::OnPointerClick>(event.Target) == event.ClickObject;
    auto dropObject = FindHandler<&IDraggable::OnDrop>(event.Target);
    Tell<&IPointerUp::OnPointerUp>(event.PressObject, event);
    if (isClick) {
        Tell<&IPointerClick::OnPointerClick>(event.ClickObject, event);
    }
    if (event.IsDragging) {
        // Nothing is dropped on itself. OnEndDrag follows in any case, after the drop.
        if (position && dropObject != event.DragObject) {
            Tell<&IDraggable::OnDrop>(dropObject, event);
        }
        Tell<&IDraggable::OnEndDrag>(event.DragObject, event);
    }
}

void PointerInput::OnScroll(const Raw& raw) {
    PointerEvent event{.Position = raw.Position, .PressPosition = raw.Position, .Scroll = raw.Notches};
    Aim(event);
    Tell<&IScrollable::OnScroll>(FindHandler<&IScrollable::OnScroll>(event.Target), event);
}

void PointerInput::Aim(PointerEvent& event) {
    auto hits = Screen::Current().FindHits(event.Position, 1);
    event.Target = hits.empty() ? nullptr : hits[0].Object;
    event.Camera = hits.empty() ? nullptr : hits[0].Camera;
}

Ref<PointerInput::Held> PointerInput::Find(int pointer) const {
    auto found = std::ranges::find(_held, pointer, [](const Ref<Held>& held) { return held->Event.Pointer; });
    return found == _held.end() ? nullptr : *found;
}

std::vector<PointerInput::Pointer> PointerInput::Pointers() const {
    std::vector<Pointer> pointers;
    for (const auto& held : _held) {
        pointers.push_back({held->Event.Pointer, held->Event.Position, held->FrameDelta});
    }
    return pointers;
}

bool PointerInput::KeyPressed(std::string_view key) const {
    return std::ranges::find(_keys, key) != _keys.end();
}

bool PointerInput::IsPressed(const SceneObject& object) const {
    return std::ranges::any_of(_held, [&](const Ref<Held>& held) {
        // Target stays what was hit at the press, as moves don't aim again. Climbing from it means
        // that a pressed picture counts for each of its parents too.
        auto above = held->Event.Target;
        while (above && above.Get() != &object) {
            above = above->Parent();
        }
        return static_cast<bool>(above);
    });
}

void PointerInput::EndFrame() {
    _pressBegan = false;
    _keys.clear();
    _typed.clear();
    for (const auto& held : _held) {
        // A held pointer lasts over many frames; only its movement starts anew.
        held->FrameDelta = {};
    }
}

std::vector<Hit> RaycastAll(Vector2 point) {
    return Screen::Current().FindHits(point);
}

}  // namespace Engine
