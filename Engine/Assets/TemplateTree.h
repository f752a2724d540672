#pragma once

#include <string>
#include <vector>

#include "Engine/Assets/Assets.h"
#include "Engine/Scene/ComponentType.h"
#include "Engine/Scene/SceneObject.h"

namespace Engine {

// A template ready to be copied: its bases merged, its fields found, its values read. Never changes; others see it
// through Template<T>.
class TemplateTree {
public:
    // Reads the file with the component's look, which FindKey names. Without one, the tree is an object that has just
    // that component.
    static Ref<const TemplateTree> FindNamed(const ComponentType& type);
    // The key of a component's look: Defaults/<its name>, else the file named like it. Empty if there is neither.
    static std::string FindKey(const ComponentType& type);
    // Replaces a template that can't be had: an object with just that component, if any.
    static Ref<const TemplateTree> StandIn(const ComponentType* type);
    // Reads a field's value: a key, or a template in place.
    static Ref<const TemplateTree> FromField(const JsonValue& json);

    Handle<SceneObject> Instantiate(SceneObject* parent) const;
    // Throws an AssetError if no component of the first object is accepted.
    void Require(bool (*accepts)(Component& component), const std::type_info& type) const;

private:
    friend class TemplateReader;

    struct Item {
        std::string Name;
        std::size_t Parent = 0;  // the first has none
        Vector2 AnchorMin{0, 0};
        Vector2 AnchorMax{1, 1};
        Vector2 Pivot{0.5f, 0.5f};
        Vector3 Position;
        Vector2 SizeDelta;
        Vector3 Rotation;
        Vector3 Scale{1, 1, 1};
        int Layer = 0;
        bool IsActive = true;
    };
    struct Part {
        std::size_t Item;
        const ComponentType* Type;
        Ref<Component> Original;  // holds the values, and is never part of the scene
        std::vector<const Described::Member*> Members;
        bool IsEnabled = true;
    };
    // A field, and what it is filled with: a part, or the transform of an item.
    struct Link {
        static constexpr std::size_t None = -1;
        std::size_t Part;
        const Described::Member* Member;
        std::size_t TargetItem;
        std::size_t TargetPart = None;
    };

    std::vector<Item> _items;  // parents first
    std::vector<Part> _parts;
    std::vector<Link> _links;
};

template <>
struct AssetLoader<TemplateTree> {
    static Ref<const TemplateTree> Load(const std::string& key);
};

}  // namespace Engine
