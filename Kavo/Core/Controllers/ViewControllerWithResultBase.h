#pragma once

#include "Kavo/Core/Controllers/ViewController.h"

namespace Kavo::Core {

// What ViewControllerWithResultBase does whatever its types are.
class ViewControllerWithAnyResult : public ControllerWithAnyResult {
public:
    void Injected(Resolver& scope) override;

protected:
    // The root of the new object, all its views bound. Null if it could not be loaded, which was reported.
    Task<Handle<SceneObject>> LoadViewAsync(std::string key, Handle<SceneObject> parent, CancellationToken token);
    // For views that came another way.
    Task<> BindViewControllersAsync(Handle<SceneObject> root, CancellationToken token);
    // For all else; binds nothing.
    IAssetLoader& Assets();

private:
    Task<> BindAsync(Ref<IViewController> controller, Handle<IView> view, CancellationToken token);

    Ref<Resolver> _scope;
    Ref<AssetLoader> _assets;
};

// A controller that shows something. What it loads ends with it, and each view in there gets the view controller that
// is registered for its class. Popups derive from SuspendableViewController instead.
template <class TArg = void, class TResult = void>
class ViewControllerWithResultBase : public ControllerWithResultBase<TArg, TResult, ViewControllerWithAnyResult> {};

}  // namespace Kavo::Core
