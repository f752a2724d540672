/*
 * Switches objects on and off by named states, whose paths are looked up below the owner at each
 * call. Paths that find nothing are skipped.
 */
#include "Kavo/Core/UI/Graphics/PsdStateContainer.h"

namespace Kavo::Core {

COMPONENT(PsdLayerRef);
COMPONENT(PsdStateContainer);

std::vector<Handle<SceneObject>> PsdStateContainer::GetObjectsInState(const std::string& name) const {
    std::vector<Handle<SceneObject>> objects;
    auto state = States.find(name);
    if (state != States.end()) {
        for (const auto& path : state->second) {
            if (auto object = Owner().Find(path)) {
                objects.push_back(object);
            }
        }
    }
    return objects;
}

bool PsdStateContainer::SetState(std::string name) {
    if (!HasState(name)) {
        return false;
    }
    // Everything that a state names goes off first, and the new state's objects come on last. An
    // object in both states, such as a shared lid, thus ends up on.
    for (const auto& [other, objects] : States) {
        for (const auto& object : GetObjectsInState(other)) {
            object->SetActive(false);
        }
    }
    for (const auto& object : GetObjectsInState(name)) {
        object->SetActive(true);
    }
    _currentState = std::move(name);
    return true;
}

void PsdStateContainer::ApplyDefaultState() {
    if (!SetState(DefaultState) && !States.empty()) {
        SetState(States.begin()->first);
    }
}

}  // namespace Kavo::Core
