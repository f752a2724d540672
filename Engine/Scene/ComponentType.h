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

namespace Detail {

// Whether a class keeps the base's hook. A private override can't be named here, so the condition is false, as it
// should be.
template <class T>
concept KeepsStart = requires { requires std::is_same_v<decltype(&T::Start), void (Component::*)()>; };
template <class T>
concept KeepsUpdate = requires { requires std::is_same_v<decltype(&T::Update), void (Component::*)()>; };
template <class T>
concept KeepsLateUpdate = requires { requires std::is_same_v<decltype(&T::LateUpdate), void (Component::*)()>; };

}  // namespace Detail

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
        static ComponentType type{
            .Name = TypeNameOf<T>(),
            .Id = &typeid(T),
            .Create = Maker<T>(),
            .HasStart = !Detail::KeepsStart<T>,
            .HasUpdate = !Detail::KeepsUpdate<T>,
            .HasLateUpdate = !Detail::KeepsLateUpdate<T>,
        };
        return type;
    }

    template <class T>
    static constexpr auto Maker() -> Ref<Component> (*)() {
        if constexpr (std::is_default_constructible_v<T>) {
            return []() -> Ref<Component> { return std::make_shared<T>(); };
        } else {
            return nullptr;
        }
    }
};

// Describes a field that leads to something else in the scene and is filled by its name: a Handle to an object, a
// component or an interface, or a list of them. The Extra() of the described member returns it.
struct SceneField {
    // Null for objects and interfaces.
    const ComponentType* (*Type)();
    bool IsObject;
    bool IsList;
    bool (*Accepts)(Component& component);
    // Sets the field, or adds to the list. For a field of objects, `component` is the object's transform.
    void (*Set)(void* field, Component& component);
    // Only for fields that hold data with a default of their own. For these, the functions above are null.
    void (*SetDefault)(void* field) = nullptr;
};

namespace Detail {

template <class T>
struct SceneFieldOf {
    static constexpr bool isObject = std::is_same_v<T, SceneObject> || std::is_same_v<T, RectTransform>;
    static const ComponentType* Type() {
        if constexpr (!isObject && std::is_base_of_v<Component, T>) {
            return &ComponentType::Of<T>();
        } else {
            return nullptr;
        }
    }
    static bool Accepts(Component& component) { return isObject || dynamic_cast<T*>(&component); }
    static Handle<T> Find(Component& component) {
        if constexpr (std::is_same_v<T, SceneObject>) {
            return &component.Owner();
        } else {
            return Handle<T>(dynamic_cast<T*>(&component), component.Life());
        }
    }
    static void Set(void* field, Component& component) { *static_cast<Handle<T>*>(field) = Find(component); }
    static void Append(void* field, Component& component) {
        static_cast<std::vector<Handle<T>>*>(field)->push_back(Find(component));
    }
};

template <class T>
inline constexpr SceneField oneField{&SceneFieldOf<T>::Type, SceneFieldOf<T>::isObject, false,
                                     &SceneFieldOf<T>::Accepts, &SceneFieldOf<T>::Set};
template <class T>
inline constexpr SceneField listField{&SceneFieldOf<T>::Type, SceneFieldOf<T>::isObject, true,
                                      &SceneFieldOf<T>::Accepts, &SceneFieldOf<T>::Append};

}  // namespace Detail

}  // namespace Engine

template <class T>
inline constexpr const void* Base::Described::Extra<Base::Handle<T>> = &Engine::Detail::oneField<T>;
template <class T>
inline constexpr const void* Base::Described::Extra<std::vector<Base::Handle<T>>> = &Engine::Detail::listField<T>;

#define ENGINE_JOIN_(a, b) a##b
#define ENGINE_JOIN(a, b) ENGINE_JOIN_(a, b)

#define COMPONENT(Class)                                                            \
    [[maybe_unused]] static const bool ENGINE_JOIN(isComponentKnown, __COUNTER__) = \
        ::Engine::ComponentType::Register<Class>(#Class)
