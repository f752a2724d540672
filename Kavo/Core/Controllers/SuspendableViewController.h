#pragma once

#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/Presentation/SuspendToken.h"

namespace Kavo::Core {

// The base of every popup with a view. The view is hidden while another popup covers it, and shown again afterwards;
// the controller runs on meanwhile. A popup loads its view, shows it once, and completes:
//
//     class NeedStarsPopupController final : public SuspendableViewController<void, bool> {
//     public:
//         explicit NeedStarsPopupController(Ref<UIPlaceholder> placeholder) : _placeholder(std::move(placeholder)) {}
//
//     private:
//         void OnStart() override {
//             SuspendableViewController::OnStart();
//             StartFlow(FlowAsync(LifetimeToken()));
//         }
//         Task<> FlowAsync(CancellationToken token) {
//             auto view = co_await LoadPopupViewAsync<INeedStarsPopupView>("NeedStarsPopup",
//                                                                          _placeholder->PopupsContainer, token);
//             _playClicked = view->PlayButtonClickedEvent().Subscribe(this, &NeedStarsPopupController::OnPlay);
//             co_await ShowViewUnlessSuspendedAsync(token);
//         }
//         void OnPlay() { Complete(true); }
template <class TArg = void, class TResult = void>
class SuspendableViewController : public ViewControllerWithResultBase<TArg, TResult> {
public:
    void Injected(Resolver& scope) override {
        ViewControllerWithResultBase<TArg, TResult>::Injected(scope);
        _suspendToken = scope.Resolve<ISuspendToken>();
    }

protected:
    bool IsSuspended() const { return _suspendToken->IsSuspended(); }

    // The view whose class is TView, or implements it; it becomes the one that is hidden and shown. Fails if it could
    // not be loaded.
    template <class TView>
    Task<Handle<TView>> LoadPopupViewAsync(std::string key, Handle<SceneObject> parent, CancellationToken token) {
        auto root = co_await this->LoadViewAsync(std::move(key), std::move(parent), token);
        token.ThrowIfCancelled();
        co_return AttachView<TView>(root);
    }
    // The same without view controllers.
    template <class TView>
    Task<Handle<TView>> InstantiatePopupViewAsync(std::string key, Handle<SceneObject> parent,
                                                  CancellationToken token) {
        auto root = co_await this->Assets().InstantiateAsync(std::move(key), std::move(parent), token);
        token.ThrowIfCancelled();
        co_return AttachView<TView>(root);
    }
    void AttachView(Handle<IBaseView> view) { _view = std::move(view); }

    // While it is suspended, the end of that shows it.
    Task<> ShowViewUnlessSuspendedAsync(CancellationToken token) {
        return IsSuspended() ? ReadyTask() : _view->ShowAsync(std::move(token));
    }

    // Only called while a view is attached.
    virtual Task<> OnSuspendAsync(CancellationToken token) { return _view->HideAsync(std::move(token)); }
    virtual Task<> OnResumeAsync(CancellationToken token) { return _view->ShowAsync(std::move(token)); }

    void OnStart() override {
        ViewControllerWithResultBase<TArg, TResult>::OnStart();
        _suspendToken->SetHandlers(this, &SuspendableViewController::SuspendAsync,
                                   &SuspendableViewController::ResumeAsync);
    }
    void OnStop() override {
        _suspendToken->ClearHandlers();
        ViewControllerWithResultBase<TArg, TResult>::OnStop();
    }

private:
    template <class TView>
    Handle<TView> AttachView(const Handle<SceneObject>& root) {
        if (!root) {
            throw InvalidOperationError("The view of " + this->Name() + " could not be loaded.");
        }
        AttachView(root->Get<IBaseView>());
        return root->Get<TView>();
    }
    Task<> SuspendAsync(CancellationToken token) { return _view ? OnSuspendAsync(std::move(token)) : ReadyTask(); }
    Task<> ResumeAsync(CancellationToken token) { return _view ? OnResumeAsync(std::move(token)) : ReadyTask(); }

    Ref<ISuspendToken> _suspendToken;
    Handle<IBaseView> _view;
};

}  // namespace Kavo::Core
