/*
 * Finds the objects that take a pointer event and calls their handlers. A PointerCall stands for
 * one handler method: without an event it only tells whether a component has it, with one it also
 * calls it. HasHandler asks that way, and both Send and the climb in FindHandler rest on its
 * answer, so they agree on who takes an event.
 */
#include "Engine/UI/PointerEvents.h"

#include "Engine/UI/Button.h"

namespace Engine {

namespace {

bool IsSwitchedOffButton(Component& component) {
    // Only a button that is disabled itself counts, not one whose object is inactive in the
    // hierarchy.
    return !component.IsActiveAndEnabled() && component.Owner().IsActiveInHierarchy() &&
           (dynamic_cast<Button*>(&component) || dynamic_cast<SpriteButton*>(&component));
}

bool HasHandler(const SceneObject& object, PointerCall call) {
    return std::ranges::any_of(object.Components(), [call](const Ref<Component>& component) {
        return call(component.get(), nullptr) && (component->IsActiveAndEnabled() || IsSwitchedOffButton(*component));
    });
}

}  // namespace

bool Send(const Handle<SceneObject>& object, const PointerEvent& event, PointerCall call) {
    if (!object || object->IsEnding() || !HasHandler(*object, call)) {
        return false;
    }
    // A copy, because handlers may add components or destroy the object.
    auto components = object->Components();
    for (const auto& component : components) {
        // Asked again for each component, since an earlier handler may have disabled this one. It
        // also passes over switched-off buttons, for which Send still returns true.
        if (component->IsActiveAndEnabled()) {
            call(component.get(), &event);
        }
    }
    return true;
}

Handle<SceneObject> FindHandler(const Handle<SceneObject>& object, PointerCall call) {
    for (auto* at = object.TryGet(); at; at = at->Parent()) {
        if (HasHandler(*at, call)) {
            return at;
        }
    }
    return nullptr;
}

static bool AcceptsDrag(const SceneObject& object, const PointerEvent& event) {
    return std::ranges::any_of(object.Components(), [&](const Ref<Component>& component) {
        const auto* handler = dynamic_cast<const IDraggable*>(component.get());
        return handler && component->IsActiveAndEnabled() && handler->AcceptsDrag(event);
    });
}

Handle<SceneObject> FindDragged(const Handle<SceneObject>& innermost, const PointerEvent& event) {
    // Starts with the innermost object itself, then goes on to the next one above that has a drag
    // handler, until one accepts.
    for (auto object = innermost; object; object = FindHandler<&IDraggable::OnDrag>(object->Parent())) {
        if (AcceptsDrag(*object, event)) {
            return object;
        }
    }
    return innermost;
}

}  // namespace Engine
