#pragma once

#include "Kavo/Core/Controllers/LoadedViews.h"

namespace Kavo::Core {

// A controller that shows something. What it loads ends with it, and each view in there gets the view controller that
// is registered for its class. Popups derive from SuspendableViewController instead.
template <class TArg = void, class TResult = void>
class ViewControllerWithResultBase : public ControllerWithResultBase<TArg, TResult> {
public:
    void Injected(Resolver& scope) override {
        ControllerWithResultBase<TArg, TResult>::Injected(scope);
        _scope = Self(&scope);
    }

protected:
    // The root of the new object, all its views bound. Null if it could not be loaded, which was reported.
    Task<Handle<SceneObject>> LoadViewAsync(std::string key, Handle<SceneObject> parent, CancellationToken token) {
        return Views().LoadAsync(std::move(key), std::move(parent), std::move(token));
    }
    // For views that came another way.
    Task<> BindViewControllersAsync(Handle<SceneObject> root, CancellationToken token) {
        return Views().BindAsync(std::move(root), std::move(token));
    }
    // Binds nothing.
    IAssetLoader& Assets() { return Views().Assets(); }

private:
    LoadedViews& Views() {
        if (!_views) {
            _views = Make<LoadedViews>(_scope, this->Name());
            this->AddDisposable(_views);
        }
        return *_views;
    }

    Ref<Resolver> _scope;
    Ref<LoadedViews> _views;
};

}  // namespace Kavo::Core
