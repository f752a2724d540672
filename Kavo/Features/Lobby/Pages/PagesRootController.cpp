/*
 * Passes page requests from ShowPageCommand on to the controller of the current lobby visit. The
 * command holds that controller weakly, from OnStart to OnStop, and throws when there is none. The
 * controller tells the notifier which page was asked for and leaves the switch itself to its
 * PageNavigator.
 */
#include "Kavo/Features/Lobby/Pages/PagesRootController.h"

namespace Kavo::Features::Lobby {

static const ClassLogger Log("PagesRootController");

Ref<IShowPageCommand> ShowPageCommand::Executor() const {
    if (auto executor = _executor.lock()) {
        return executor;
    }
    throw InvalidOperationError(
        "ShowAsync called but no executor registered. Call StartUsing(IShowPageCommand) first.");
}

Task<PageOrigin> ShowPageCommand::GoHomeAsync(CancellationToken token) {
    return Executor()->GoHomeAsync(std::move(token));
}

Task<> ShowPageCommand::GoBackAsync(PageOrigin origin, CancellationToken token) {
    return Executor()->GoBackAsync(origin, std::move(token));
}

Task<> ShowPageCommand::ShowPageAsync(TypeId pageType, const ControllerType& controller, CancellationToken token) {
    return Executor()->ShowPageAsync(pageType, controller, std::move(token));
}

void ShowPageCommand::StopUsing(const IShowPageCommand& executor) {
    // An expired reference gives null here and throws as well, so a controller has to unregister
    // while it is still alive, and only once.
    if (_executor.lock().get() != &executor) {
        throw InvalidOperationError("StopUsing called with incorrect executor.");
    }
    _executor.reset();
}

void PagesRootController::OnStart() {
    ControllerWithResultBase::OnStart();
    // The navigator has to exist before StartUsing, because from then on requests can arrive that
    // use it.
    _navigator = Make<PageNavigator>(Args().TransitionFader, _chain, _gate, LifetimeToken());
    _command->StartUsing(Self(this));
}

void PagesRootController::OnStop() {
    _navigator->Dispose();
    _command->StopUsing(*this);
    ControllerWithResultBase::OnStop();
}

Task<> PagesRootController::ShowPageAsync(TypeId pageType, const ControllerType& controller, CancellationToken token) {
    // Raised before the switch begins, so the selection changes even if the page then fails to
    // load.
    _notifier->Notify(pageType);
    return _navigator->SwitchToAsync(
        pageType,
        [&] {
            auto activation = Make<PageActivationToken>();
            auto argument = std::make_shared<PageArguments>(PageArguments{Args().PagesContainer, activation});
            // The page runs on the controller's lifetime; the caller's token goes only to the
            // switch.
            Forget(ExecuteAndWaitAsync({controller, argument, nullptr}, LifetimeToken()), Log, LifetimeToken());
            return activation;
        },
        std::move(token));
}

Task<PageOrigin> PagesRootController::GoHomeAsync(CancellationToken token) {
    _notifier->Notify(PageNavigator::HomePageType);
    return _navigator->SwitchToHomeAsync(std::move(token));
}

Task<> PagesRootController::GoBackAsync(PageOrigin origin, CancellationToken token) {
    // An origin that cannot be returned to must not change the selection, so the notifier is
    // skipped then.
    if (_navigator->CanSwitchBack(origin)) {
        _notifier->Notify(origin.PageType);
    }
    return _navigator->SwitchBackAsync(origin, std::move(token));
}

}  // namespace Kavo::Features::Lobby
