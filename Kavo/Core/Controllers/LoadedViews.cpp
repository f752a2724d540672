/*
 * Loads objects and gives their views controllers from the scope. LoadAsync() instantiates the
 * asset and passes its root to BindAsync(), which starts the controllers one after another, so
 * each start is over before the next view is looked at. Controllers that started are kept until
 * this object is disposed or their view goes.
 */
#include "Kavo/Core/Controllers/LoadedViews.h"

namespace Kavo::Core {

static Task<> StartAsync(Ref<IViewController> controller, Handle<IView> view, CancellationToken token) {
    controller->SetView(view);
    if (auto* initializable = dynamic_cast<IInitializable*>(controller.get())) {
        initializable->Initialize();
    }
    if (auto* startable = dynamic_cast<IStartable*>(controller.get())) {
        co_await startable->StartAsync(token);
        // A start that ran to its end despite the cancellation still counts as cancelled, so that
        // its controller is disposed.
        token.ThrowIfCancelled();
    }
}

LoadedViews::LoadedViews(Ref<Resolver> scope, const std::string& owner)
    : _scope(std::move(scope)), _assets(_scope->Create<AssetLoader>(owner)) {
    _disposables.Add(_assets);
}

Task<Handle<SceneObject>> LoadedViews::LoadAsync(std::string key, Handle<SceneObject> parent, CancellationToken token) {
    auto root = co_await _assets->InstantiateAsync(std::move(key), std::move(parent), token);
    if (root) {
        co_await BindAsync(root, std::move(token));
    }
    co_return root;
}

Task<> LoadedViews::BindAsync(Handle<SceneObject> root, CancellationToken token) {
    token.ThrowIfCancelled();
    for (const auto& view : root->AllInChildren<IView>(true)) {
        if (!view) {
            continue;  // gone while an earlier one started
        }
        // A reference to the view itself, so that typeid gives its actual class and not IView.
        const auto& shown = *view;
        if (auto controller = _scope->TryResolve<IViewController>(typeid(shown).name())) {
            co_await BindAsync(std::move(controller), view, token);
        }
    }
}

Task<> LoadedViews::BindAsync(Ref<IViewController> controller, Handle<IView> view, CancellationToken token) {
    // Taken first, because `view` is moved away below and may be gone by the time the start has
    // ended.
    auto viewLife = dynamic_cast<Component&>(*view).LifetimeToken();
    auto start = co_await Settled(StartAsync(controller, std::move(view), std::move(token)));
    if (!start.IsCompleted()) {
        // Not in _disposables yet, so nobody else would dispose it.
        RunReporting([&] { controller->Dispose(); });
        start.Rethrow();
    }
    _disposables.Add(controller);
    _disposables.Add(viewLife.Register([weak = Weak<IViewController>(controller)] {
        if (auto held = weak.lock()) {
            held->Dispose();
        }
    }));
}

}  // namespace Kavo::Core
