#pragma once

#include "Engine/Assets/Template.h"
#include "Engine/Scene/ObjectPool.h"

namespace Kavo::Core {

// A component whose object is used again and again: an effect, a small view. The pool makes and destroys the object.
class IPoolableObject {
public:
    virtual ~IPoolableObject() = default;
    virtual void OnGetFromPool() = 0;
    virtual void OnReleaseToPool() = 0;
};

// A pool of copies of a template below `parent`. Clear() it before the parent is destroyed, or with it.
template <std::derived_from<IPoolableObject> T>
ObjectPool<Handle<T>> CreateObjectPool(Template<T> original, Handle<SceneObject> parent, std::size_t maxIdle) {
    return ObjectPool<Handle<T>>({.Create = [original, parent] { return Instantiate(original, parent.Get()); },
                                  .OnGet = [](const Handle<T>& item) { item->OnGetFromPool(); },
                                  .OnRelease = [](const Handle<T>& item) { item->OnReleaseToPool(); },
                                  .OnDestroy =
                                      [](const Handle<T>& item) {
                                          if (item) {
                                              Destroy(&item->Owner());
                                          }
                                      }},
                                 maxIdle);
}

}  // namespace Kavo::Core
