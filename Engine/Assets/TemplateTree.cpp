/*
 * Gets the tree of a template by key, by component type or from JSON in a field, and makes live
 * objects from it. Reads that have a name of their own go through ReadWithFields, which stops a
 * template that leads back to itself. Instantiate works in passes over the finished tree: objects,
 * components with their values, links, and last the activation of the root. Links refer to items
 * and parts by index, so each pass keeps the order of its list.
 */
#include "Engine/Assets/TemplateTree.h"

#include "Engine/Assets/TemplateReader.h"

namespace Engine {

// A template's fields may hold others, which are read with it.
static Ref<const TemplateTree> ReadWithFields(const std::string& name, const JsonValue& json) {
    // Shared by all calls, because a template in a field arrives here through a new call while the
    // outer one is still being read.
    static std::vector<std::string> reading;
    if (std::ranges::find(reading, name) != reading.end()) {
        throw AssetError("The template \"" + name + "\" leads back to itself through its fields. Leave one null.");
    }
    reading.push_back(name);
    // Takes the name off again at the end of the scope, also if Read throws. A name left behind
    // would make the next read of that template look like a circle.
    Subscription end([] { reading.pop_back(); });
    return TemplateReader::Read(name, json);
}

// An asset under Defaults/ wins over one that is merely named after the type. The result is empty
// if there is neither.
std::string TemplateTree::FindKey(const ComponentType& type) {
    auto standard = "Defaults/" + type.Name;
    return Assets::Contains(standard) ? standard : Assets::FindNamed(type.Name);
}

Ref<const TemplateTree> TemplateTree::FindNamed(const ComponentType& type) {
    auto key = FindKey(type);
    if (!key.empty()) {
        return Assets::Load<TemplateTree>(key);
    }
    return StandIn(&type);
}

Ref<const TemplateTree> TemplateTree::StandIn(const ComponentType* type) {
    // For TestRow this reads { "TestRow": {} }, so the fields of the component are filled as in a
    // written template.
    return type ? ReadWithFields(type->Name, {{type->Name, boost::json::object()}})
                : TemplateReader::Read("", boost::json::object());
}

Ref<const TemplateTree> TemplateTree::FromField(const JsonValue& json) {
    const auto* key = json.if_string();
    // Templates in place share one name, so they bypass ReadWithFields: one inside another would
    // be taken for a circle.
    return key ? Assets::Load<TemplateTree>(*key) : TemplateReader::Read("a template in place", json);
}

Ref<const TemplateTree> AssetLoader<TemplateTree>::Load(const std::string& key) {
    const auto json = Assets::Load<JsonValue>(key);
    return ReadWithFields(key, *json);
}

void TemplateTree::Require(bool (*accepts)(Component& component), const std::type_info& type) const {
    for (const auto& part : _parts) {
        // Only components of the root count, as item 0 is the root.
        if (part.Item == 0 && accepts(*part.Original)) {
            return;
        }
    }
    throw AssetError("The template \"" + _items[0].Name + "\" has no " + TypeNameOf(type) + ".");
}

Handle<SceneObject> TemplateTree::Instantiate(SceneObject* parent) const {
    std::vector<SceneObject*> objects;
    objects.reserve(_items.size());
    for (const auto& item : _items) {
        bool isFirst = objects.empty();
        // A parent has to come before its children in _items, since it is looked up among the
        // objects made so far. The root starts inactive, which holds back the hooks of all below
        // it.
        auto object =
            SceneObject::Create(item.Name, isFirst ? parent : objects[item.Parent], item.IsActive && !isFirst);
        objects.push_back(object.Get());
        object->SetLayer(item.Layer);
        auto& transform = object->OwnTransform();
        transform.SetPivot(item.Pivot);
        transform.SetAnchors(item.AnchorMin, item.AnchorMax);
        transform.SetSizeDelta(item.SizeDelta);
        transform.SetAnchoredPosition3D(item.Position);
        if (item.Rotation != Vector3()) {
            transform.SetLocalEuler(item.Rotation);
        }
        if (item.Scale != Vector3(1, 1, 1)) {
            transform.SetLocalScale(item.Scale);
        }
    }

    std::vector<Component*> components;
    components.reserve(_parts.size());
    for (const auto& part : _parts) {
        auto& component = objects[part.Item]->Add(*part.Type);
        components.push_back(&component);
        void* to = component.Whole();
        const void* from = part.Original->Whole();
        // Copies just the listed members; the others keep what the constructor gave them.
        for (const auto* member : part.Members) {
            member->Copy(to, from);
        }
        component.SetEnabled(part.IsEnabled);
    }
    // Needs a pass of its own, because a component may link to one that is added after it. A link
    // without a target part hands over the transform of the target object.
    for (const auto& link : _links) {
        auto& target =
            link.TargetPart == Link::None ? objects[link.TargetItem]->OwnTransform() : *components[link.TargetPart];
        const auto* field = static_cast<const SceneField*>(link.Member->Extra());
        field->Set(link.Member->In(components[link.Part]->Whole()), target);
    }
    // Only now run the hooks, with all fields set.
    objects[0]->SetActive(_items[0].IsActive);
    return objects[0];
}

}  // namespace Engine
