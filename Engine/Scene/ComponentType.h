#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "Base/Described.h"
#include "Engine/Scene/Component.h"

namespace Engine {

// What templates and the scene know of a component's class. Its COMPONENT line makes it known by name:
//
//     COMPONENT(NeedStarsPopupView);  // in the class's .cpp and namespace
struct ComponentType {
    std::string Name;
    const std::type_info* Id;
    // Null for an abstract class. Give the component to SceneObject::Add(type) instead of calling it.
    Ref<Component> (*Create)();
    // The per-frame hooks that the class overrides; the others are never called.
    bool HasStart;
    bool HasUpdate;
    bool HasLateUpdate;
    // The described members, to be used with Component::Whole(). None without a COMPONENT line.
    const Described::TypeInfo& Members() const;

    template <class T>
    static const ComponentType& Of() {
        return Known<T>();
    }
    // Null for a name without a COMPONENT line; throws if two classes share it.
    static const ComponentType* Find(std::string_view name);
    static const std::vector<const ComponentType*>& All();

    // Use COMPONENT.
    template <class T>
    static bool Register(const char* name) {
        auto& type = Known<T>();
        type.Name = name;
        if constexpr (Described::Class<T>) {
            type._members = &Described::Of<T>;
        }
        Register(type);
        return true;
    }

    // Use Members().
    const Described::TypeInfo& (*_members)() = nullptr;

private:
    static void Register(const ComponentType& type);

    template <class T>
    static ComponentType& Known() {
        static_assert(std::is_base_of_v<Component, T>, "Only components can be added to scene objects.");
        // An override that is private can't be named here, which tells it from the base's just as well.
        static ComponentType type{
            .Name = TypeNameOf<T>(),
            .Id = &typeid(T),
            .Create = Maker<T>(),
            .HasStart = !requires {requires std::is_same_v<decltype(&T::Start), void (Component::*)()>;
    }
    , .HasUpdate = !requires { requires std::is_same_v<decltype(&T::Update), void (Component::*)()>; },
        .HasLateUpdate = !requires { requires std::is_same_v<decltype(&T::LateUpdate), void (Component::*)()>; },
};
return type;
}  // namespace Engine

template <class T>
static constexpr auto Maker() -> Ref<Component> (*)() {
    if constexpr (std::is_default_constructible_v<T>) {
        return []() -> Ref<Component> { return std::make_shared<T>(); };
    } else {
        return nullptr;
    }
}
}
;

}  // namespace Engine

#define ENGINE_JOIN_(a, b) a##b
#define ENGINE_JOIN(a, b) ENGINE_JOIN_(a, b)

#define COMPONENT(Class)                                                            \
    [[maybe_unused]] static const bool ENGINE_JOIN(isComponentKnown, __COUNTER__) = \
        ::Engine::ComponentType::Register<Class>(#Class)
