/*
 * Sorts components into kinds for layout and drawing by trying casts in a fixed order. KindOf does
 * this once for each component type and keeps the answer in a static map, so later calls are a
 * single lookup.
 */
#include "Engine/UI/Running.h"

#include "Engine/UI/Canvas.h"
#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Layouts.h"
#include "Engine/UI/Mask.h"
#include "Engine/UI/SpriteRenderer.h"

namespace Engine {

namespace {

template <class... T>
ComponentKind FindKind(Component& component, std::pair<ComponentKind, std::type_identity<T>>... kinds) {
    // The fold stops at the first cast that fits, so the order of the arguments decides for a
    // class that fits several.
    auto result = ComponentKind::Other;
    (void)((dynamic_cast<T*>(&component) ? (result = kinds.first, true) : false) || ...);
    return result;
}

template <class T>
std::pair<ComponentKind, std::type_identity<T>> As(ComponentKind kind) {
    // Carries the class along as an empty value, from which FindKind deduces it.
    return {kind, {}};
}

}  // namespace

ComponentKind KindOf(Component& component) {
    using enum ComponentKind;
    static std::unordered_map<const ComponentType*, ComponentKind> known;
    auto [found, isNew] = known.try_emplace(&component.Type());
    if (isNew) {
        found->second =
            FindKind(component, As<SpriteRenderer>(Sprite), As<Engine::Graphic>(Graphic), As<Engine::Canvas>(Canvas),
                     As<Engine::CanvasRaycaster>(CanvasRaycaster), As<Engine::CanvasGroup>(CanvasGroup),
                     As<Engine::Mask>(Mask), As<Engine::SortingGroup>(SortingGroup), As<Engine::Layout>(Layout),
                     As<Engine::LayoutElement>(LayoutElement), As<IMeasured>(Measured));
    }
    return found->second;
}

}  // namespace Engine
