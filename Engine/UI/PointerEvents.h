#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Engine {

class Camera;

// What a pointer does. Positions are pixels from the bottom left.
struct PointerEvent {
    int Pointer = 0;  // the finger's id; the mouse is 0
    Vector2 Position;
    Vector2 PressPosition;
    Vector2 Delta;                    // since the pointer's last event
    Vector2 Scroll;                   // of a wheel, in notches
    bool IsDragging = false;          // then Up is followed by no Click
    Handle<SceneObject> Target;       // the topmost hit
    Handle<SceneObject> PressObject;  // took Down, and gets Up
    Handle<SceneObject> ClickObject;  // gets Click, if Up is still over it
    Handle<SceneObject> DragObject;   // gets the drag
    Handle<Engine::Camera> Camera;    // through which Target was seen; null on an overlay canvas
};

// Components take events by implementing these. The event goes to the topmost hit, and climbs from there to the first
// object with a handler.
class IPointerDown {
public:
    virtual ~IPointerDown() = default;
    virtual void OnPointerDown(const PointerEvent& event) = 0;
};

class IPointerUp {
public:
    virtual ~IPointerUp() = default;
    // Reaches whoever took Down, wherever the pointer is by now.
    virtual void OnPointerUp(const PointerEvent& event) = 0;
};

class IPointerClick {
public:
    virtual ~IPointerClick() = default;
    virtual void OnPointerClick(const PointerEvent& event) = 0;
};

class IDraggable {
public:
    virtual ~IDraggable() = default;
    // Called at a press that may become a drag; whoever takes Down hears of the press as well.
    virtual void OnPotentialDrag(const PointerEvent&) {}
    // Whether this follows a drag that sets out like this. If not, the drag goes to the next object above that does.
    virtual bool AcceptsDrag(const PointerEvent&) const { return true; }
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent& event) = 0;
    virtual void OnEndDrag(const PointerEvent&) {}
    // Called when something else was dropped on this object.
    virtual void OnDrop(const PointerEvent&) {}
};

class IScrollable {
public:
    virtual ~IScrollable() = default;
    virtual void OnScroll(const PointerEvent& event) = 0;
};

// Returns the object that gets a drag in this direction: from the innermost one upwards, the first that accepts it.
// With a list inside a list, that is the one that scrolls this way. If none accepts the drag, the innermost one gets
// it.
Handle<SceneObject> FindDragged(const Handle<SceneObject>& innermost, const PointerEvent& event);

using PointerCall = bool (*)(Component* component, const PointerEvent* event);

// Calls every handler on the object; false if it has none. Disabled ones count as none, but a disabled button still
// takes what is meant for it, and ignores it.
bool Send(const Handle<SceneObject>& object, const PointerEvent& event, PointerCall call);
// The first object from here upwards that has a handler.
Handle<SceneObject> FindHandler(const Handle<SceneObject>& object, PointerCall call);

// Hands an event to the component if it has the handler, and tells whether it has. Without an event, it only tells.
template <auto Method>
struct PointerMethod;
template <class T, void (T::*Method)(const PointerEvent&)>
struct PointerMethod<Method> {
    static bool Call(Component* component, const PointerEvent* event) {
        auto* handler = dynamic_cast<T*>(component);
        if (handler && event) {
            (handler->*Method)(*event);
        }
        return handler != nullptr;
    }
};

// Synthetic events take the road of real ones:
//     Send<&IPointerClick::OnPointerClick>(object, event);
template <auto Method>
bool Send(const Handle<SceneObject>& object, const PointerEvent& event) {
    return Send(object, event, &PointerMethod<Method>::Call);
}
template <auto Method>
Handle<SceneObject> FindHandler(const Handle<SceneObject>& object) {
    return FindHandler(object, &PointerMethod<Method>::Call);
}
// Sends the event to the first object from here upwards that has a handler. Returns that object, if any.
template <auto Method>
Handle<SceneObject> SendUp(const Handle<SceneObject>& object, const PointerEvent& event) {
    auto handler = FindHandler<Method>(object);
    if (handler) {
        Send<Method>(handler, event);
    }
    return handler;
}

}  // namespace Engine
