#pragma once

#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/Presentation/SuspendToken.h"

namespace Kavo::Core {

// The part of SuspendableViewController that doesn't depend on its types.
class SuspendableViewControllerWithAnyResult : public ViewControllerWithAnyResult {
public:
    void Injected(Resolver& scope) override;

protected:
    bool IsSuspended() const { return _suspendToken->IsSuspended(); }

    // Sets the view that is hidden and shown. The first view that LoadViewAsync() loads is attached by itself, so call
    // this only for a view that was made another way.
    void AttachView(Handle<IBaseView> view) { _view = std::move(view); }

    // Does nothing while the popup is suspended: its view is shown when it is resumed.
    Task<> ShowViewUnlessSuspendedAsync(CancellationToken token);

    // Only called while a view is attached.
    virtual Task<> OnSuspendAsync(CancellationToken token) { return _view->HideAsync(std::move(token)); }
    virtual Task<> OnResumeAsync(CancellationToken token) { return _view->ShowAsync(std::move(token)); }

    void OnStart() override;
    void OnStop() override;

    // Hides the view and then completes. Only the first call counts: a second tap changes nothing.
    void CloseWith(AnyResult result);

private:
    void OnViewLoaded(const SceneObject& object) override;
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
//         Task<> FlowAsync(CancellationToken token) override {
//             auto view =
//                 co_await LoadViewAsync<INeedStarsPopupView>("NeedStarsPopup", _placeholder->PopupsContainer, token);
//             UntilStopped(view->PlayButtonClickedEvent().Subscribe(this, &NeedStarsPopupController::OnPlay));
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

    // Closes without the view's hiding animation, for popups that have nothing to hide any more, or are covered.
    template <class... T>
    void CloseAtOnce(T&&... result) {
        ControllerWithResultBase<TArg, TResult, SuspendableViewControllerWithAnyResult>::Complete(
            std::forward<T>(result)...);
    }
    // Popups end with Close().
    void Complete(auto&&...) = delete;
};

}  // namespace Kavo::Core
