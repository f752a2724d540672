#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Engine/Scene/Component.h"
#include "Engine/Scene/Transform.h"

namespace Engine {

// Whether an object stays where it is in the world or relative to its parent when that changes.
enum class Keep : std::uint8_t { Local, World };

// A node of the scene: a name, a transform, components, children. Later siblings draw on top. Its parent owns it;
// others hold a Handle.
class SceneObject final : public Object {
public:
    // A new, active object without components; without a parent it stands at the root of the scene.
    static Handle<SceneObject> Create(std::string name, SceneObject* parent = nullptr);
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
    // Below this object, by a name or a path like "Panel/_okButton"; a name is looked for at any depth, depth first.
    Handle<SceneObject> Find(std::string_view path) const;

    // Switching on runs the hooks of everything below before it returns.
    void SetActive(bool active);
    bool IsActiveSelf() const { return _isActiveSelf; }
    bool IsActiveInHierarchy() const { return _isActive; }

    // Of the scene's masks and cameras; -1 is none. Applies to this object only.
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
    const std::vector<Ref<Component>>& Components() const { return _components; }

    bool IsDestroyed() const { return !_life->IsAlive; }
    const Ref<LifeMark>& Life() const { return _life; }
    CancellationToken LifetimeToken();

private:
    friend class Component;
    friend class Transform;
    friend class RectTransform;
    friend class Scene;

    Ref<LifeMark> _life = std::make_shared<LifeMark>();
    std::string _name;
    SceneObject* _parent = nullptr;
    std::vector<Ref<SceneObject>> _children;
    std::vector<Ref<Component>> _components;  // the transform first
    RectTransform* _transform = nullptr;
    int _layer = 0;
    bool _isActiveSelf = true;
    bool _isActive = false;
    bool _isDoomed = false;  // destroyed, but its handles stay good until the layout phase
};

// At once out of child lists, layout and hit tests; its handles stay good until the layout phase of this frame (or of
// the one after that many seconds).
void Destroy(const Handle<SceneObject>& object, double afterSeconds = 0);

}  // namespace Engine
