#pragma once

#include "Kavo/Core/Controllers/ViewController.h"

namespace Kavo::Core {

// What a controller has loaded: assets, objects, and the view controllers of the views among them.
class LoadedViews final : public Object {
public:
    LoadedViews(Ref<Resolver> scope, const std::string& owner);

    IAssetLoader& Assets() { return *_assets; }
    Task<Handle<SceneObject>> LoadAsync(std::string key, Handle<SceneObject> parent, CancellationToken token);
    Task<> BindAsync(Handle<SceneObject> root, CancellationToken token);

    // The objects go first, then their view controllers.
    void Dispose() override { _disposables.Dispose(); }

private:
    Task<> BindAsync(Ref<IViewController> controller, Handle<IView> view, CancellationToken token);

    Ref<Resolver> _scope;
    Ref<AssetLoader> _assets;
    ControllerCompositeDisposable _disposables;
};

}  // namespace Kavo::Core
