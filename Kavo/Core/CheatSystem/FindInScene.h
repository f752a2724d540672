#pragma once

#include "Engine/Scene/Scene.h"

namespace Kavo::Core {

// The first active one, for developers' tools that nobody has given it.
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
