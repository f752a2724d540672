#pragma once

#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/Presentation/SuspendToken.h"

namespace Kavo::Core {

// What SuspendableViewController does whatever its types are.
class SuspendableViewControllerWithAnyResult : public ViewControllerWithAnyResult {
public:
    void Injected(Resolver& scope) override;

protected:
    bool IsSuspended() const { return _suspendToken->IsSuspended(); }

    // The view whose class is TView, or implements it; it becomes the one that is hidden and shown. Fails if it could
    // not be loaded.
    template <class TView>
    Task<Handle<TView>> LoadPopupViewAsync(std::string key, Handle<SceneObject> parent, CancellationToken token) {
        return FindView<TView>(AttachViewAsync(LoadViewAsync(std::move(key), std::move(parent), token), token));
    }
    // The same without view controllers.
    template <class TView>
    Task<Handle<TView>> InstantiatePopupViewAsync(std::string key, Handle<SceneObject> parent,
                                                  CancellationToken token) {
        return FindView<TView>(
            AttachViewAsync(Assets().InstantiateAsync(std::move(key), std::move(parent), token), token));
    }
    void AttachView(Handle<IBaseView> view) { _view = std::move(view); }

    // While it is suspended, the end of that shows it.
    Task<> ShowViewUnlessSuspendedAsync(CancellationToken token);

    // Only called while a view is attached.
    virtual Task<> OnSuspendAsync(CancellationToken token) { return _view->HideAsync(std::move(token)); }
    virtual Task<> OnResumeAsync(CancellationToken token) { return _view->ShowAsync(std::move(token)); }

    void OnStart() override;
    void OnStop() override;

    // Hides the view and then completes. Only the first call counts: a second tap changes nothing.
    void CloseWith(AnyResult result);

private:
    template <class TView>
    static Task<Handle<TView>> FindView(Task<Handle<SceneObject>> root) {
        co_return (co_await std::move(root))->template Get<TView>();
    }
    Task<Handle<SceneObject>> AttachViewAsync(Task<Handle<SceneObject>> load, CancellationToken token);
    Task<> HideAndCompleteAsync(AnyResult result);
    Task<> SuspendAsync(CancellationToken token);
    Task<> ResumeAsync(CancellationToken token);

    Ref<ISuspendToken> _suspendToken;
    Handle<IBaseView> _view;
    bool _isClosing = false;
};

// The base of every popup with a view. The view is hidden while another popup covers it, and shown again afterwards;
// the controller runs on meanwhile. A popup loads its view, shows it once, and closes with its result:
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
//         void OnPlay() { Close(true); }
template <class TArg = void, class TResult = void>
class SuspendableViewController
    : public ControllerWithResultBase<TArg, TResult, SuspendableViewControllerWithAnyResult> {
protected:
    template <class T = TResult>
        requires(!std::is_void_v<TResult> && std::constructible_from<TResult, T>)
    void Close(T&& result) {
        this->CloseWith(std::make_shared<TResult>(std::forward<T>(result)));
    }
    void Close()
        requires std::is_void_v<TResult>
    {
        this->CloseWith(nullptr);
    }
};

}  // namespace Kavo::Core
