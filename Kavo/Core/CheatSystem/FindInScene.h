#pragma once

#include "Engine/Scene/Scene.h"

namespace Kavo::Core {

// Returns the first active component of that type, for developers' tools that get it from nobody.
template <class T>
Handle<T> FindInScene() {
    for (const auto& root : Scene::Current().Roots()) {
        if (auto found = root->FindInChildren<T>()) {
            return found;
        }
    }
    return nullptr;
}

}  // namespace Kavo::Core
