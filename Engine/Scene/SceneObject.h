#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Scene/Component.h"
#include "Engine/Scene/ComponentType.h"
#include "Engine/Scene/Transform.h"

namespace Engine {

// Whether an object stays where it is in the world or relative to its parent when that changes.
enum class Keep : std::uint8_t { Local, World };

// A node of the scene: a name, a transform, components, children. Later siblings draw on top. Its parent owns it;
// others hold a Handle.
class SceneObject final : public Object {
public:
    // A new object without components; without a parent it stands at the root of the scene. Make it inactive while you
    // add components and set their fields, then SetActive(true) runs their hooks.
    static Handle<SceneObject> Create(std::string name, SceneObject* parent = nullptr, bool isActive = true);
    ~SceneObject() override;

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }
    // The names from the root, joined by "/".
    std::string Path() const;

    RectTransform& OwnTransform() const { return *_transform; }
    SceneObject* Parent() const { return _parent; }
    void SetParent(SceneObject* parent, Keep keep);
    const std::vector<Ref<SceneObject>>& Children() const { return _children; }
    std::size_t SiblingIndex() const;
    void SetSiblingIndex(std::size_t index);
    void MoveToTop();
    // Below this object, by a name or a path like "Panel/_okButton"; the first name is looked for at any depth, depth
    // first.
    Handle<SceneObject> Find(std::string_view path) const;

    // Switching on runs the hooks of everything below before it returns.
    void SetActive(bool active);
    bool IsActiveSelf() const { return _isActiveSelf; }
    bool IsActiveInHierarchy() const { return _isActive; }

    // One of Layers, for cameras and raycasters. Applies to this object only.
    int Layer() const { return _layer; }
    void SetLayer(int layer) { _layer = layer; }

    // T may be an interface. The object itself comes first, then depth first in hierarchy order.
    template <class T>
    Handle<T> Get() const;
    template <class T>
    std::vector<Handle<T>> All() const;
    template <class T>
    Handle<T> FindInChildren(bool includeInactive = false) const;
    template <class T>
    std::vector<Handle<T>> AllInChildren(bool includeInactive = false) const;
    template <class T>
    Handle<T> FindInParents(bool includeInactive = false) const;
    // On an active object the hooks have run when it returns.
    template <class T>
    Handle<T> Add();
    Component& Add(const ComponentType& type);
    // Takes one component away for good, at once and with all its hooks.
    void Remove(const Handle<Component>& component);
    // In the order of adding, the transform first.
    const std::vector<Ref<Component>>& Components() const { return _components; }

    // Destroyed, or to be destroyed in the next layout phase, with an object above it or alone. Such an object takes no
    // more taps.
    bool IsEnding() const;
    bool IsDestroyed() const { return !_life->IsAlive; }
    const Ref<LifeMark>& Life() const { return _life; }
    CancellationToken LifetimeToken();

private:
    friend class Component;
    friend class Transform;
    friend class RectTransform;
    friend class Scene;

    // A component as the type or interface that was asked for; null if it is none.
    using Cast = void* (*)(Component& component);
    struct Found {
        void* As = nullptr;
        Component* Target = nullptr;
    };
    template <class T>
    static void* CastTo(Component& component) {
        return dynamic_cast<T*>(&component);
    }
    template <class T>
    static Handle<T> ToHandle(const Found& found) {
        return found.As ? Handle<T>(static_cast<T*>(found.As), found.Target->Life()) : nullptr;
    }
    Found FindOwn(Cast cast) const;
    Found FindBelow(Cast cast, bool includeInactive) const;
    Found FindAbove(Cast cast, bool includeInactive) const;
    void CollectOwn(Cast cast, std::vector<Found>& found) const;
    void CollectBelow(Cast cast, bool includeInactive, std::vector<Found>& found) const;
    static SceneObject* FindPath(const std::vector<Ref<SceneObject>>& among, std::string_view path, bool atAnyDepth);

    explicit SceneObject(std::string name) : _name(std::move(name)) {}
    std::vector<Ref<SceneObject>>& Siblings() const;
    void TellChildrenChanged();
    // Call this after a change that may switch the object on or off.
    void UpdateActivity();
    void SwitchOn();
    void SwitchOff();
    void MarkActive(bool active, std::vector<Component*>& components);
    void CollectSubtree(std::vector<Ref<SceneObject>>& objects);

    Ref<LifeMark> _life = std::make_shared<LifeMark>();
    std::string _name;
    SceneObject* _parent = nullptr;
    std::vector<Ref<SceneObject>> _children;
    std::vector<Ref<Component>> _components;
    RectTransform* _transform = nullptr;
    std::unique_ptr<CancellationSource> _lifetime;
    int _layer = 0;
    bool _isActiveSelf = true;
    bool _isActive = false;
    bool _isDoomed = false;  // taken out of the children of its parent, at which it still points
    bool _isOver = false;    // never active again
};

// At once out of child lists, layout and hit tests; its handles stay good until the layout phase of this frame (or of
// the one after that many seconds of game time). Nothing happens if it is gone already.
void Destroy(const Handle<SceneObject>& object, double afterSeconds = 0);

template <class T>
Handle<T> SceneObject::Get() const {
    return ToHandle<T>(FindOwn(&CastTo<T>));
}
template <class T>
Handle<T> SceneObject::FindInChildren(bool includeInactive) const {
    return ToHandle<T>(FindBelow(&CastTo<T>, includeInactive));
}
template <class T>
Handle<T> SceneObject::FindInParents(bool includeInactive) const {
    return ToHandle<T>(FindAbove(&CastTo<T>, includeInactive));
}
template <class T>
std::vector<Handle<T>> SceneObject::All() const {
    std::vector<Found> found;
    CollectOwn(&CastTo<T>, found);
    std::vector<Handle<T>> handles(found.size());
    std::ranges::transform(found, handles.begin(), &ToHandle<T>);
    return handles;
}
template <class T>
std::vector<Handle<T>> SceneObject::AllInChildren(bool includeInactive) const {
    std::vector<Found> found;
    CollectBelow(&CastTo<T>, includeInactive, found);
    std::vector<Handle<T>> handles(found.size());
    std::ranges::transform(found, handles.begin(), &ToHandle<T>);
    return handles;
}
template <class T>
Handle<T> SceneObject::Add() {
    return static_cast<T*>(&Add(ComponentType::Of<T>()));
}

template <class T>
Handle<T> Component::Get() const {
    return Owner().Get<T>();
}
template <class T>
Handle<T> Component::FindInChildren(bool includeInactive) const {
    return Owner().FindInChildren<T>(includeInactive);
}
template <class T>
Handle<T> Component::FindInParents(bool includeInactive) const {
    return Owner().FindInParents<T>(includeInactive);
}

}  // namespace Engine
