/*
 * Loads assets and makes scene objects within one lifetime, which ends at Dispose(). Loads are
 * awaited with a token that joins this lifetime with the caller's, so either can cancel them.
 * Loaded assets are held in a set and the objects' releases in a list; Dispose() cancels first,
 * then releases the objects, and only then lets go of the assets.
 */
#include "Kavo/Core/Assets/AssetLoader.h"

#include "Kavo/Core/Scopes/ScopeTags.h"

namespace Kavo::Core {

static const ClassLogger Log("AssetLoader");

void AssetLoader::Injected(Resolver& scope) {
    _scope = scope.TryResolve<ScopeNode>();
}

// Either part may be missing: without a scope this is the controller's name or "scoped", without a
// controller the scope's path alone.
std::string AssetLoader::Owner() const {
    auto controller = NameFromControllerType(_owner);
    if (!_scope) {
        return controller.empty() ? "scoped" : controller;
    }
    return controller.empty() ? _scope->Path() : _scope->Path() + " / " + controller;
}

void AssetLoader::Report(Error error, const std::string& message, const std::exception_ptr& exception) const {
    Log->Debug("What follows was asked for by " + Owner() + ".");
    ErrorHandler::Report(error, message, exception);
}

Task<Ref<const void>> AssetLoader::LoadAsync(std::string key, LoadFunction load, CancellationToken token) {
    CancellationSource either(_lifetime.Token(), token);
    // Takes a frame even if the asset is loaded already: callers may rely on that.
    const auto read = co_await Assets::ReadAheadAsync(key, either.Token());
    // The wait above stands outside the try, so what it throws, such as a cancellation, reaches
    // the caller instead of being reported as a failed load.
    try {
        co_return *_assets.insert(load(key)).first;
    } catch (...) {
        Report(Errors::AssetLoader::LoadFailedError, "Failed to load addressable '" + key + "'",
               std::current_exception());
        co_return nullptr;
    }
}

Task<InstanceResource> AssetLoader::InstantiateResourceAsync(std::string key, Handle<SceneObject> parent,
                                                             CancellationToken token) {
    CancellationSource either(_lifetime.Token(), token);
    auto outcome = co_await Settled(Assets::InstantiateAsync(key, std::move(parent), either.Token()));
    if (outcome.IsFailed()) {
        Report(Errors::AssetLoader::InstantiateFailedError, "Failed to instantiate addressable '" + key + "'",
               outcome.Error());
        co_return {};
    }
    auto instance = outcome.Value();
    // Dispose() may have cleared the set during the wait, and a template added now would not be
    // let go by it.
    if (!either.IsCancelled()) {
        _assets.insert(instance.Original);
    }
    // From here on the object hangs on this subscription: if the resource is dropped instead of
    // returned, the object is destroyed.
    InstanceResource resource{instance.Result, Subscription([instance]() mutable { instance.Release(); })};
    // The new object may have ended this loader's owner while it started.
    co_return either.IsCancelled() ? InstanceResource() : std::move(resource);
}

Task<Handle<SceneObject>> AssetLoader::InstantiateAsync(std::string key, Handle<SceneObject> parent,
                                                        CancellationToken token) {
    auto resource = co_await InstantiateResourceAsync(std::move(key), std::move(parent), std::move(token));
    _instances.push_back(std::move(resource.Release));
    co_return resource.Object;
}

void AssetLoader::Dispose() {
    // The cancelled lifetime also marks that this has run, so a second call does nothing.
    if (_lifetime.IsCancelled()) {
        return;
    }
    _lifetime.Cancel();
    // The list is emptied before the first release runs, and each release has its own try, so one
    // that throws does not stop the rest.
    for (auto& instance : std::exchange(_instances, {})) {
        try {
            instance.Reset();
        } catch (...) {
            Report(Errors::AssetLoader::DisposeFailedError, "Failed to dispose addressable", std::current_exception());
        }
    }
    _assets.clear();
}

}  // namespace Kavo::Core
