#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// A scene object that is destroyed with this. Empty if it could not be made.
struct InstanceResource {
    Handle<SceneObject> Object;
    Subscription Release;

    explicit operator bool() const { return static_cast<bool>(Object); }
    SceneObject* operator->() const { return Object.Get(); }
};

// Loads assets by key, and makes scene objects of them. What cannot be loaded is reported, and the caller gets nothing;
// only a cancellation is thrown. The loader keeps what it loaded, templates too, until its owner ends, which is a scope
// or a controller: then its loads are cancelled and its objects destroyed.
class IAssetLoader {
public:
    virtual ~IAssetLoader() = default;

    // Hold the asset yourself if you point into it after the loader's end.
    template <class T>
    Task<Ref<const T>> LoadAssetAsync(std::string key, CancellationToken token = {}) {
        return Typed<T>(LoadAsync(
            std::move(key), [](const std::string& name) -> Ref<const void> { return Assets::Load<T>(name); },
            std::move(token)));
    }
    // Makes the object below `parent`, or at the root of the scene if that is null. The loader keeps the object until
    // it is disposed.
    virtual Task<Handle<SceneObject>> InstantiateAsync(std::string key, Handle<SceneObject> parent,
                                                       CancellationToken token = {}) = 0;
    // Makes an object like InstantiateAsync(), but the caller keeps it, not the loader.
    virtual Task<InstanceResource> InstantiateResourceAsync(std::string key, Handle<SceneObject> parent,
                                                            CancellationToken token = {}) = 0;

protected:
    using LoadFunction = Ref<const void> (*)(const std::string& key);
    virtual Task<Ref<const void>> LoadAsync(std::string key, LoadFunction load, CancellationToken token) = 0;

private:
    template <class T>
    static Task<Ref<const T>> Typed(Task<Ref<const void>> asset) {
        co_return std::static_pointer_cast<const T>(co_await std::move(asset));
    }
};

}  // namespace Kavo::Core
