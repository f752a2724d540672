#pragma once

#include "Kavo/Core/Controllers/ViewController.h"

namespace Kavo::Core {

// The part of ViewControllerWithResultBase that doesn't depend on its types.
class ViewControllerWithAnyResult : public ControllerWithAnyResult {
public:
    void Injected(Resolver& scope) override;

protected:
    // Makes a new object and gives each of its views its controller. Returns the view whose class is TView, or
    // implements it; without a type, the object. Throws if the object could not be loaded, or has no such view.
    template <class TView = SceneObject>
    Task<Handle<TView>> LoadViewAsync(std::string key, Handle<SceneObject> parent, CancellationToken token) {
        if constexpr (std::same_as<TView, SceneObject>) {
            return LoadObjectAsync(std::move(key), std::move(parent), std::move(token));
        } else {
            return FindView<TView>(LoadObjectAsync(key, std::move(parent), std::move(token)), key);
        }
    }
    // Gives controllers to the views on and below an object that LoadViewAsync() hasn't made.
    Task<> BindViewControllersAsync(Handle<SceneObject> root, CancellationToken token);
    // Loads what needs no view controllers, such as pictures: the objects that this loader makes get none.
    IAssetLoader& Assets();

private:
    template <class TView>
    static Task<Handle<TView>> FindView(Task<Handle<SceneObject>> load, std::string key) {
        auto view = (co_await std::move(load))->template Get<TView>();
        if (!view) {
            throw InvalidOperationError("'" + key + "' has no " + TypeNameOf<TView>() + ".");
        }
        co_return view;
    }
    Task<Handle<SceneObject>> LoadObjectAsync(std::string key, Handle<SceneObject> parent, CancellationToken token);
    virtual void OnViewLoaded(const SceneObject&) {}
    Task<> BindAsync(Ref<IViewController> controller, Handle<IView> view, CancellationToken token);

    Ref<Resolver> _scope;
    Ref<AssetLoader> _assets;
};

// A controller that shows something. What it loads ends with it, and each view in there gets the view controller that
// is registered for its class. Popups derive from SuspendableViewController instead.
template <class TArg = void, class TResult = void>
class ViewControllerWithResultBase : public ControllerWithResultBase<TArg, TResult, ViewControllerWithAnyResult> {};

}  // namespace Kavo::Core
