/*
 * Keeps the tree of objects and passes changes in it on to the components' hooks. The lists of
 * children, or the scene's roots, own the objects, while _parent is a plain pointer that is reset
 * when the parent goes. Whether an object is active follows from its own switch and its parent's
 * state: UpdateActivity compares, MarkActive marks the subtree, and only then do hooks run. Hooks
 * may change the tree themselves, so lists and flags are brought up to date before they are
 * called.
 */
#include "Engine/Scene/SceneObject.h"

#include "Base/ThreadChecks.h"
#include "Engine/Scene/Scene.h"

namespace Engine {

Handle<SceneObject> SceneObject::Create(std::string name, SceneObject* parent, bool isActive) {
    Ref<SceneObject> object(new SceneObject(std::move(name)));
    object->_isActiveSelf = isActive;
    object->_parent = parent;
    // _isActive is still false, so Add runs no hooks yet. UpdateActivity runs them below, when the
    // object has its place in the tree.
    object->_transform = static_cast<RectTransform*>(&object->Add(ComponentType::Of<RectTransform>()));
    object->Siblings().push_back(object);
    object->_transform->UpdateRect();
    object->UpdateActivity();
    if (parent) {
        parent->TellChildrenChanged();
    }
    return object.get();
}

SceneObject::~SceneObject() {
    _life->IsAlive = false;
    // Others may still hold its components and children.
    for (const auto& component : _components) {
        component->_life->IsAlive = false;
    }
    for (const auto& child : _children) {
        child->_parent = nullptr;
    }
}

std::string SceneObject::Path() const {
    return _parent ? _parent->Path() + "/" + _name : _name;
}

std::vector<Ref<SceneObject>>& SceneObject::Siblings() const {
    // A doomed object isn't in the list this returns, so methods that move or take it out check
    // _isDoomed first.
    return _parent ? _parent->_children : Scene::Current()._roots;
}

void SceneObject::TellChildrenChanged() {
    for (std::size_t i = 0; i < _components.size(); i++) {
        if (auto& component = *_components[i]; component._isRunning) {
            RunReporting([&] { component.OnChildrenChanged(); });
        }
    }
}

void SceneObject::SetParent(SceneObject* parent, Keep keep) {
    // Starts at the new parent itself, so an object can't become its own parent either. Nothing
    // has changed yet when this throws.
    for (const auto* above = parent; above; above = above->_parent) {
        if (above == this) {
            throw ArgumentError("parent", _name + " can't be moved below itself.");
        }
    }
    // An object that is being destroyed can't be moved any more.
    if (parent == _parent || _isDoomed) {
        return;
    }
    bool staysInWorld = keep == Keep::World;
    // Read before the move, since these values depend on the old parent.
    auto position = staysInWorld ? _transform->Position() : Vector3();
    auto rotation = staysInWorld ? _transform->Rotation() : Quaternion();
    auto scale = staysInWorld ? _transform->LossyScale() : Vector3();

    auto& siblings = Siblings();
    auto place = std::ranges::find(siblings, this, &Ref<SceneObject>::get);
    auto self = std::move(*place);
    siblings.erase(place);
    auto* before = std::exchange(_parent, parent);
    ++Scene::Current()._changes;
    // _parent has changed, so this is the new list, and the object comes last in it.
    Siblings().push_back(std::move(self));

    _transform->Invalidate();
    _transform->UpdateRect();
    if (staysInWorld) {
        _transform->SetRotation(rotation);
        _transform->SetLossyScale(scale);
        _transform->SetPosition(position);
    }
    UpdateActivity();
    if (before) {
        before->TellChildrenChanged();
    }
    if (parent) {
        parent->TellChildrenChanged();
    }
}

std::size_t SceneObject::SiblingIndex() const {
    const auto& siblings = Siblings();
    return std::ranges::find(siblings, this, &Ref<SceneObject>::get) - siblings.begin();
}

void SceneObject::SetSiblingIndex(std::size_t index) {
    if (_isDoomed) {
        return;
    }
    auto& siblings = Siblings();
    auto from = siblings.begin() + static_cast<std::ptrdiff_t>(SiblingIndex());
    // An index past the end means the last place. The list holds at least this object, so size() -
    // 1 can't wrap around.
    auto to = siblings.begin() + static_cast<std::ptrdiff_t>(std::min(index, siblings.size() - 1));
    if (from == to) {
        return;
    }
    ++Scene::Current()._changes;
    if (from < to) {
        // In A B C D, moving B to index 3 gives A C D B. The other branch, moving D to index 1,
        // gives A D B C.
        std::rotate(from, from + 1, to + 1);
    } else {
        std::rotate(to, from, from + 1);
    }
    if (_parent) {
        _parent->TellChildrenChanged();
    }
}

void SceneObject::MoveToTop() {
    SetSiblingIndex(std::numeric_limits<std::size_t>::max());
}

Handle<SceneObject> SceneObject::Find(std::string_view path) const {
    return FindPath(_children, path, true);
}

SceneObject* SceneObject::FindPath(const std::vector<Ref<SceneObject>>& among, std::string_view path, bool atAnyDepth) {
    auto end = path.find('/');
    auto name = path.substr(0, end);
    for (const auto& object : among) {
        if (object->_name == name) {
            // For "Canvas/Popup/Ok" the rest is "Popup/Ok", looked for among direct children only.
            // If it isn't there, the search goes on, so a later Canvas may still match.
            auto* found = end == path.npos ? object.get() : FindPath(object->_children, path.substr(end + 1), false);
            if (found) {
                return found;
            }
        }
        if (auto* found = atAnyDepth ? FindPath(object->_children, path, true) : nullptr) {
            return found;
        }
    }
    return nullptr;
}

void SceneObject::SetActive(bool active) {
    _isActiveSelf = active;
    UpdateActivity();
}

void SceneObject::UpdateActivity() {
    // A doomed object isn't switched off by this until DestroyDoomed sets _isOver.
    bool active = _isActiveSelf && !_isOver && (!_parent || _parent->_isActive);
    if (active != _isActive) {
        active ? SwitchOn() : SwitchOff();
    }
}

// Each step checks again what is active, because an earlier hook may have switched something off.
void SceneObject::SwitchOn() {
    ThrowOnOtherThreads();
    std::vector<Component*> components;
    MarkActive(true, components);
    // The OnCreated hooks come before the first SwitchOn, so components switched on together are
    // created by then. The plain pointers hold, because removed components and doomed objects are
    // kept until the layout stage.
    for (auto* component : components) {
        if (!component->_isCreated && component->_owner->_isActive) {
            component->RunOnCreated();
        }
    }
    for (auto* component : components) {
        component->SwitchOn();
    }
}

void SceneObject::SwitchOff() {
    std::vector<Component*> components;
    MarkActive(false, components);
    for (auto* component : components) {
        if (!component->_owner->_isActive) {
            component->SwitchOff();
        }
    }
}

void SceneObject::MarkActive(bool active, std::vector<Component*>& components) {
    _isActive = active;
    for (const auto& component : _components) {
        components.push_back(component.get());
    }
    for (const auto& child : _children) {
        // A child switched off by itself stays off with everything below it, and one already in
        // the wanted state isn't entered.
        if (child->_isActiveSelf && child->_isActive != active) {
            child->MarkActive(active, components);
        }
    }
}

Component& SceneObject::Add(const ComponentType& type) {
    if (!type.Create) {
        throw InvalidOperationError(type.Name +
                                    " can't be created: it is abstract or its constructor takes arguments.");
    }
    auto component = type.Create();
    // Owner, type and place in the list are set before the hooks run, which may ask for them.
    component->_owner = this;
    component->_type = &type;
    _components.push_back(component);
    if (_isActive) {
        component->RunOnCreated();
        component->SwitchOn();
    }
    return *component;
}

void SceneObject::Remove(const Handle<Component>& component) {
    auto place = std::ranges::find(_components, component.TryGet(), &Ref<Component>::get);
    // The transform can't go: _transform points to it without owning it, and OwnTransform doesn't
    // check.
    if (place == _components.end() || component == Handle<Component>(_transform)) {
        throw ArgumentError("component", _name + " has no such component to be taken away.");
    }
    auto removed = std::move(*place);
    _components.erase(place);
    Scene::Current().End(std::move(removed));
}

SceneObject::Found SceneObject::FindOwn(Cast cast) const {
    for (const auto& component : _components) {
        if (void* as = cast(*component)) {
            // Both pointers are needed: an interface may lie at another address than its
            // component, whose life mark the handle uses.
            return {as, component.get()};
        }
    }
    return {};
}

SceneObject::Found SceneObject::FindBelow(Cast cast, bool includeInactive) const {
    // Below an inactive object nothing is active, so the whole branch is left out.
    if (!_isActive && !includeInactive) {
        return {};
    }
    auto found = FindOwn(cast);
    for (std::size_t i = 0; i < _children.size() && !found.As; i++) {
        found = _children[i]->FindBelow(cast, includeInactive);
    }
    return found;
}

SceneObject::Found SceneObject::FindAbove(Cast cast, bool includeInactive) const {
    Found found;
    for (const auto* object = this; object && !found.As; object = object->_parent) {
        // An inactive object is only skipped when asked to, and the walk goes on, since one above
        // it may be active.
        if (object->_isActive || includeInactive) {
            found = object->FindOwn(cast);
        }
    }
    return found;
}

void SceneObject::CollectOwn(Cast cast, std::vector<Found>& found) const {
    for (const auto& component : _components) {
        if (void* as = cast(*component)) {
            found.push_back({as, component.get()});
        }
    }
}

void SceneObject::CollectBelow(Cast cast, bool includeInactive, std::vector<Found>& found) const {
    if (!_isActive && !includeInactive) {
        return;
    }
    CollectOwn(cast, found);
    for (const auto& child : _children) {
        child->CollectBelow(cast, includeInactive, found);
    }
}

void SceneObject::CollectSubtree(std::vector<Ref<SceneObject>>& objects) {
    // Owning references, so that nothing in the list is freed while DestroyDoomed runs hooks over
    // it.
    objects.push_back(std::static_pointer_cast<SceneObject>(shared_from_this()));
    for (const auto& child : _children) {
        child->CollectSubtree(objects);
    }
}

bool SceneObject::IsEnding() const {
    return IsDestroyed() || _isDoomed || (_parent && _parent->IsEnding());
}

CancellationToken SceneObject::LifetimeToken() {
    if (!_lifetime) {
        _lifetime = std::make_unique<CancellationSource>();
        if (IsDestroyed()) {
            // DestroyDoomed is past this object and won't cancel a source made later, so it must
            // start out cancelled.
            _lifetime->Cancel();
        }
    }
    return _lifetime->Token();
}

void Destroy(const Handle<SceneObject>& object, double afterSeconds) {
    if (!object) {
        return;
    }
    auto& scene = Scene::Current();
    if (afterSeconds > 0) {
        // The object stays in the tree until then: at 10 seconds with a delay of 2, Due is 12. A
        // zero or negative delay dooms it now.
        scene._lateDestructions.push_back({object, scene._loop.Scaled() + afterSeconds});
    } else {
        scene.Doom(*object);
    }
}

}  // namespace Engine
