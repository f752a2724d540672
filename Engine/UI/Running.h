#pragma once

#include <algorithm>
#include <vector>

#include "Engine/Scene/SceneObject.h"

namespace Engine {

// The components of a kind that are on, in no particular order. They enter in OnEnabled and leave in OnDisabled.
template <class T>
class Running {
public:
    static const std::vector<T*>& All() { return _all; }
    static void Add(T* component) { _all.push_back(component); }
    static void Remove(T* component) {
        auto at = std::ranges::find(_all, component);
        if (at != _all.end()) {
            *at = _all.back();
            _all.pop_back();
        }
    }

private:
    static inline std::vector<T*> _all;
};

// What a component is to layout and drawing; looked up by its class, as casts are too slow for every frame.
enum class ComponentKind : std::uint8_t {
    Other,
    Sprite,
    Graphic,
    Canvas,
    CanvasRaycaster,
    CanvasGroup,
    Mask,
    SortingGroup,
    Layout,
    LayoutElement,
    Measured,  // any other class that implements IMeasured
};
ComponentKind KindOf(Component& component);

}  // namespace Engine
