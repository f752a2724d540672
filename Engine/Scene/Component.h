#pragma once

#include "Base/Cancellation.h"
#include "Base/Handle.h"
#include "Base/Object.h"

namespace Engine {

using namespace Base;

class SceneObject;
class RectTransform;
struct ComponentType;

// What a scene object can do. Activating an object runs OnCreated (once) and OnEnabled of everything below it before
// the next statement; then come Start, Update and LateUpdate with the frames, and OnDisabled, OnDestroyed at the end.
// Only components that override a per-frame hook pay for it. A running coroutine may keep a component longer than its
// object: whatever leads back to the scene then throws DestroyedError, which ends the flow as cancelled.
class Component : public Object {
public:
    Component();
    ~Component() override;

    SceneObject& Owner() const;
    RectTransform& OwnTransform() const;
    bool IsDestroyed() const { return !_life->IsAlive; }

    bool IsEnabled() const { return _enabled; }
    void SetEnabled(bool enabled);
    // Enabled, and its object active with all above it.
    bool IsActiveAndEnabled() const { return _isRunning; }

    // Cancelled when the object is destroyed.
    CancellationToken LifetimeToken();
    const Ref<LifeMark>& Life() const { return _life; }

    // The first component of that type or interface: on the object itself, below it, or on it and above.
    template <class T>
    Handle<T> Get() const;
    template <class T>
    Handle<T> FindInChildren(bool includeInactive = false) const;
    template <class T>
    Handle<T> FindInParents(bool includeInactive = false) const;

    // Hooks. Overrides call their base's. All fields are set when OnCreated runs; it also runs while not enabled. If it
    // fails, the component stays off.
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void Start() {}
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}
    // Called while the rectangle changes. OnRectChanged and OnChildrenChanged reach only what is active and enabled.
    virtual void OnRectChanged() {}
    virtual void OnChildrenChanged() {}
    // A clip wrote a field of this component.
    virtual void OnAnimated() {}

    // What templates and the scene know of this component's class.
    const ComponentType& Type() const { return *_type; }
    // The address of the whole component, to be used with the members that Type() describes.
    void* Whole() { return dynamic_cast<void*>(this); }

private:
    friend class SceneObject;
    friend class Scene;

    void RunOnCreated();
    void SwitchOn();
    void SwitchOff();

    Ref<LifeMark> _life = std::make_shared<LifeMark>();
    SceneObject* _owner = nullptr;
    const ComponentType* _type = nullptr;
    std::unique_ptr<CancellationSource> _lifetime;
    std::uint64_t _turn = 0;  // the number of its latest OnEnabled, counted in the whole scene
    bool _enabled = true;
    bool _isCreated = false;  // OnCreated has begun
    bool _isWhole = false;    // and has ended well
    bool _isRunning = false;  // between OnEnabled and OnDisabled
    bool _isStarted = false;
};

}  // namespace Engine
