/*
 * Makes objects through an asset loader and runs a controller for each view on them whose class
 * has one in the scope. LoadObjectAsync() makes the object, BindViewControllersAsync() goes
 * through its views, and BindAsync() starts one controller at a time. Injected() has to come
 * first, as it stores the scope that the loader and the controllers come from.
 */
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"

namespace Kavo::Core {

static Task<> StartAsync(Ref<IViewController> controller, Handle<IView> view, CancellationToken token) {
    controller->SetView(view);
    if (auto* initializable = dynamic_cast<IInitializable*>(controller.get())) {
        initializable->Initialize();
    }
    if (auto* startable = dynamic_cast<IStartable*>(controller.get())) {
        co_await startable->StartAsync(token);
        // A start that returns although it was cancelled counts as failed, so BindAsync() disposes
        // the controller.
        token.ThrowIfCancelled();
    }
}

void ViewControllerWithAnyResult::Injected(Resolver& scope) {
    ControllerWithAnyResult::Injected(scope);
    _scope = Self(&scope);
}

IAssetLoader& ViewControllerWithAnyResult::Assets() {
    if (!_assets) {
        // A flow may go on after its controller has ended, whose scope can't make anything any more.
        LifetimeToken().ThrowIfCancelled();
        _assets = _scope->Create<AssetLoader>(Name());
        AddDisposable(_assets);
    }
    return *_assets;
}

Task<Handle<SceneObject>> ViewControllerWithAnyResult::LoadObjectAsync(std::string key, Handle<SceneObject> parent,
                                                                       CancellationToken token) {
    auto object = co_await Assets().InstantiateAsync(key, std::move(parent), token);
    token.ThrowIfCancelled();
    if (!object) {
        throw InvalidOperationError("The view '" + key + "' could not be loaded.");
    }
    co_await BindViewControllersAsync(object, token);
    token.ThrowIfCancelled();
    OnViewLoaded(*object);
    co_return object;
}

Task<> ViewControllerWithAnyResult::BindViewControllersAsync(Handle<SceneObject> root, CancellationToken token) {
    token.ThrowIfCancelled();
    for (const auto& view : root->AllInChildren<IView>(true)) {
        if (!view) {
            continue;  // the view was destroyed while an earlier view's controller started
        }
        const auto& shown = *view;
        // Looks the controller up by the view's most derived class, not by IView; a view without
        // one is skipped.
        if (auto controller = _scope->TryResolve<IViewController>(typeid(shown).name())) {
            co_await BindAsync(std::move(controller), view, token);
        }
    }
}

Task<> ViewControllerWithAnyResult::BindAsync(Ref<IViewController> controller, Handle<IView> view,
                                              CancellationToken token) {
    // Read before the start, since the view is moved away below and may be destroyed while the
    // controller starts.
    auto viewLife = dynamic_cast<Component&>(*view).LifetimeToken();
    auto start = co_await Settled(StartAsync(controller, std::move(view), std::move(token)));
    // The failure is held back until the controller is disposed, and an error in Dispose() doesn't
    // take its place.
    if (!start.IsCompleted()) {
        RunReporting([&] { controller->Dispose(); });
        start.Rethrow();
    }
    AddDisposable(controller);
    // The weak reference lets the controller go even while the view lives on.
    AddDisposable(viewLife.Register([weak = Weak<IViewController>(controller)] {
        if (auto held = weak.lock()) {
            held->Dispose();
        }
    }));
}

}  // namespace Kavo::Core
