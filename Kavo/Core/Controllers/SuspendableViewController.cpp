/*
 * Ties a popup's view to the popup's suspend token: the token's handlers hide and show the view
 * between OnStart and OnStop. Closing goes through the same view, which is hidden before the
 * result is handed over.
 */
#include "Kavo/Core/Controllers/SuspendableViewController.h"

namespace Kavo::Core {

void SuspendableViewControllerWithAnyResult::Injected(Resolver& scope) {
    ViewControllerWithAnyResult::Injected(scope);
    _suspendToken = scope.Resolve<ISuspendToken>();
}

void SuspendableViewControllerWithAnyResult::OnStart() {
    ViewControllerWithAnyResult::OnStart();
    _suspendToken->SetHandlers(this, &SuspendableViewControllerWithAnyResult::SuspendAsync,
                               &SuspendableViewControllerWithAnyResult::ResumeAsync);
}

void SuspendableViewControllerWithAnyResult::OnStop() {
    _suspendToken->ClearHandlers();
    ViewControllerWithAnyResult::OnStop();
}

void SuspendableViewControllerWithAnyResult::OnViewLoaded(const SceneObject& object) {
    // Keeps a view that was attached by hand, or loaded earlier, when another one is loaded.
    if (!_view) {
        AttachView(object.Get<IBaseView>());
    }
}

Task<> SuspendableViewControllerWithAnyResult::ShowViewUnlessSuspendedAsync(CancellationToken token) {
    return IsSuspended() ? ReadyTask() : _view->ShowAsync(std::move(token));
}

void SuspendableViewControllerWithAnyResult::CloseWith(AnyResult result) {
    // The flag is set before hiding starts, so a second call during the animation is dropped along
    // with its result.
    if (!std::exchange(_isClosing, true)) {
        StartFlow(HideAndCompleteAsync(std::move(result)));
    }
}

Task<> SuspendableViewControllerWithAnyResult::HideAndCompleteAsync(AnyResult result) {
    auto token = LifetimeToken();
    // The popup may have no view, or close before that is loaded.
    if (_view) {
        co_await _view->HideAsync(token);
        // The controller may have been stopped while the view was hiding, and then it must not
        // complete any more.
        token.ThrowIfCancelled();
    }
    CompleteWith(std::move(result));
}

Task<> SuspendableViewControllerWithAnyResult::SuspendAsync(CancellationToken token) {
    // A popup can be covered before its view is loaded, and then there is nothing to hide.
    return _view ? OnSuspendAsync(std::move(token)) : ReadyTask();
}

Task<> SuspendableViewControllerWithAnyResult::ResumeAsync(CancellationToken token) {
    return _view ? OnResumeAsync(std::move(token)) : ReadyTask();
}

}  // namespace Kavo::Core
