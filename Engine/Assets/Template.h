#pragma once

#include "Engine/Assets/Assets.h"
#include "Engine/Assets/TemplateTree.h"
#include "Engine/Scene/SceneObject.h"

namespace Engine {

// What copies are made of: an object, and all below it, as a file of Assets/ describes it. T is a component of that
// object, to be had at once from each copy. Loaded by key, or as a field of a view: that takes a key too, by default
// that of the template named like T.
//
//     Template<RowView> _row;                                // described
//     Handle<RowView> row = Instantiate(_row, &_rows->Owner());
//
// In the file, the keys of an object are:
//   "Label": {"text": ...}   a component with its members; null takes it away, "enabled" switches it
//   "children": {"A": {}}    objects by name, in drawing order; null takes one away
//   "repeat": 5              as many of this child
//   "use": "Styles/Popup"    what it builds on: objects merge, all else replaces
//   "rect"                   [x, y, width, height] from the centre, or any of left, right, top, bottom, inset, width,
//                            height, x, y; without it the object fills its parent
//   "at", "pivot", "scale", "rotation", "active", "layer" (the children have it too)
//   "text" and all others    a member of the first component that has it, here or below
// A view's _fields take the objects of their names, or those whose place a text tells ("_timer": "Timer/Text"); what is
// missing is made.
template <class T = SceneObject>
class Template {
public:
    Template() = default;
    Template(std::nullptr_t) {}
    // Throws an AssetError if the tree's first object has no T.
    explicit Template(Ref<const TemplateTree> tree) : _tree(std::move(tree)) {
        if constexpr (!std::is_same_v<T, SceneObject>) {
            _tree->Require([](Component& component) { return dynamic_cast<T*>(&component) != nullptr; }, typeid(T));
        }
    }

    explicit operator bool() const { return _tree != nullptr; }
    const TemplateTree& Tree() const {
        if (!_tree) {
            throw InvalidOperationError("There is no template of " + TypeNameOf<T>() + ".");
        }
        return *_tree;
    }

private:
    Ref<const TemplateTree> _tree;
};

// A copy below `parent`, or at the root of the scene. Its fields are set and its hooks have run.
template <class T>
Handle<T> Instantiate(const Template<T>& original, SceneObject* parent) {
    auto object = original.Tree().Instantiate(parent);
    if constexpr (std::is_same_v<T, SceneObject>) {
        return object;
    } else {
        return object->template Get<T>();
    }
}
// Copies a template that LoadAsync has loaded.
template <class T>
Handle<T> Instantiate(const Ref<const Template<T>>& original, SceneObject* parent) {
    return Instantiate(*original, parent);
}

template <class T>
struct AssetLoader<Template<T>> {
    static Ref<const Template<T>> Load(const std::string& key) {
        return std::make_shared<const Template<T>>(Assets::Load<TemplateTree>(key));
    }
};

namespace Detail {

template <class T>
inline constexpr SceneField templateField{.SetDefault = [](void* field) {
    *static_cast<Template<T>*>(field) = Template<T>(TemplateTree::FindNamed(ComponentType::Of<T>()));
}};

}  // namespace Detail

}  // namespace Engine

template <class T>
inline constexpr const void* Base::Described::Extra<Engine::Template<T>> = &Engine::Detail::templateField<T>;
template <>
inline constexpr const void* Base::Described::Extra<Engine::Template<>> = nullptr;

// A key, or the template itself in place.
template <class T>
struct Base::Json::Codec<Engine::Template<T>> {
    static JsonValue Write(const Engine::Template<T>&) { return nullptr; }
    static Engine::Template<T> Read(const JsonValue& json) {
        try {
            return Engine::Template<T>(Engine::TemplateTree::FromField(json));
        } catch (const Engine::AssetError& error) {
            Engine::Assets::Detail::Substitutions::Add(error);
            if constexpr (std::is_same_v<T, Engine::SceneObject>) {
                return Engine::Template<T>(Engine::TemplateTree::StandIn(nullptr));
            } else {
                return Engine::Template<T>(Engine::TemplateTree::StandIn(&Engine::ComponentType::Of<T>()));
            }
        }
    }
};
