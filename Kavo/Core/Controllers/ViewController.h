#pragma once

#include "Kavo/Core/Assets/AssetLoader.h"
#include "Kavo/Core/UI/IView.h"

namespace Kavo::Core {

class IViewController {
public:
    virtual ~IViewController() = default;
    virtual void SetView(const Handle<IView>& view) = 0;
    virtual void Dispose() = 0;
};

// For installers: each view of exactly the class TView gets a TController of its own.
template <class TController, class TView>
void RegisterViewController(ContainerBuilder& builder) {
    builder.Register<TController>(Lifetime::Transient).template As<IViewController>().Keyed(typeid(TView).name());
}

// The part of ViewController that doesn't depend on its view's type.
class ViewControllerBase : public Object, public IViewController {
public:
    // Overrides must call their base's. The view may be gone by then.
    void Dispose() override { _disposables.Dispose(); }
    void Injected(Resolver& scope) { _scope = Self(&scope); }

protected:
    template <class T>
    void AddDisposable(T disposable) {
        _disposables.Add(std::move(disposable));
    }
    // The controller's own loader, which is disposed with it.
    IAssetLoader& Assets();

private:
    Ref<Resolver> _scope;
    Ref<AssetLoader> _assets;
    ControllerCompositeDisposable _disposables;
};

// The logic of one view inside what a controller has loaded. It gets its view; then Initialize() and StartAsync() are
// called if it is IInitializable or IStartable. It is disposed with its view, and again with the controller that loaded
// it.
template <class TView>
class ViewController : public ViewControllerBase {
public:
    void SetView(const Handle<IView>& view) final {
        _view = {dynamic_cast<TView*>(view.TryGet()), view.Life()};
        if (view && !_view) {
            throw InvalidOperationError(TypeNameOf(*this) + " can't control a " + TypeNameOf(*view) + ".");
        }
    }

protected:
    const Handle<TView>& View() const { return _view; }

private:
    Handle<TView> _view;
};

}  // namespace Kavo::Core
