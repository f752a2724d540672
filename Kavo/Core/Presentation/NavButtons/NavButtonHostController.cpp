/*
 * Loads a nav button into a lobby panel once the service has it active there and the panel has a
 * container, and removes it when either is gone. Changes of the active lists and new containers
 * lead to Sync, which compares what is wanted with what is mounted and starts MountAsync or calls
 * Unmount. Loading takes time, so MountAsync checks the state again before it places the button.
 */
#include "Kavo/Core/Presentation/NavButtons/NavButtonHostController.h"

#include "Kavo/Core/ErrorHandling/ErrorHandler.h"

namespace Kavo::Core {

static const ClassLogger Log("NavButtonHostController");

void NavButtonHostController::Injected(Resolver& scope) {
    ViewControllerWithResultBase::Injected(scope);
    _scope = Self(&scope);
}

void NavButtonHostController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    AddDisposable(_registry->RegisterNavButton(_id, _availability));
    // The service fills PanelStates in Activate, so that must have run before; otherwise there is
    // nothing to subscribe to. What the registration above has already changed is picked up by the
    // Sync at the end.
    for (const auto& [location, panel] : _service->PanelStates()) {
        AddDisposable(panel->ActiveButtonsChanged().Subscribe(this, &NavButtonHostController::Sync));
    }
    AddDisposable(_panels->ContainerRegistered().Subscribe(this, &NavButtonHostController::OnContainerRegistered));
    AddDisposable(_panels->ContainerUnregistered().Subscribe(this, &NavButtonHostController::OnContainerUnregistered));
    Sync();
}

void NavButtonHostController::OnStop() {
    Unmount();
    ViewControllerWithResultBase::OnStop();
}

void NavButtonHostController::Sync() {
    // The button's object can be gone without Unmount. Clearing the location as well lets the
    // button be mounted again.
    if (_mountedLocation && !_button) {
        Unmount();
    }
    const auto location = _service->FindActive(_id);
    if (!location) {
        Unmount();
    } else if (!_mountedLocation && !_isLoading && State() != ControllerState::Stopped) {
        Forget(MountAsync(*location, LifetimeToken()), Log, LifetimeToken());
    }
}

void NavButtonHostController::OnContainerUnregistered(NavButtonsPanelLocation location) {
    if (_mountedLocation == location) {
        Unmount();
    }
}

Task<> NavButtonHostController::MountAsync(NavButtonsPanelLocation location, CancellationToken token) {
    const auto container = _panels->TryGetContainer(location);
    if (!container) {
        co_return;
    }
    _isLoading = true;
    auto loaded = co_await Settled(Assets().InstantiateResourceAsync(Args(), &container->Owner(), token));
    // Reset before anything below can leave the method: a flag that stays set would keep Sync from
    // starting another load.
    _isLoading = false;
    token.ThrowIfCancelled();
    // The panel or the button's place may have changed while the button was loaded.
    if (!container || _panels->TryGetContainer(location) != container || _service->FindActive(_id) != location) {
        // Sync started nothing during the load because of _isLoading, so the change is caught up
        // with here. If the button went from left to right meanwhile, this loads it for the right
        // panel.
        Sync();
        co_return;
    }
    auto button = loaded.Value();
    if (!button) {
        co_return;
    }
    // If Bind fails, _mountedLocation stays empty and a later Sync tries again.
    if (auto controller = Bind(*button.Object)) {
        _controller = std::move(controller);
        _mountedLocation = location;
        _button = std::move(button);
        _panels->Place(location, _id, _button.Object);
    }
}

Ref<IViewController> NavButtonHostController::Bind(const SceneObject& object) {
    const auto view = object.Get<INavButton>();
    if (!view) {
        ErrorHandler::Report(Errors::NavButtons::ViewComponentMissingError,
                             "'" + Args() + "' has no NavButtonView component.");
        return nullptr;
    }
    const INavButton& button = *view;
    // For a reference to a polymorphic object, typeid gives the object's own class and not
    // INavButton, so each view class needs a controller registered under its own name.
    auto controller = _scope->TryResolve<IViewController>(typeid(button).name());
    if (!controller) {
        ErrorHandler::Report(Errors::NavButtons::ViewControllerNotRegisteredError,
                             Text::Format("No IViewController registered for NavButtonView in feature scope of '{0}'.",
                                          Enums::Name(_id)));
        return nullptr;
    }
    controller->SetView(view);
    if (auto initializable = std::dynamic_pointer_cast<IInitializable>(controller)) {
        initializable->Initialize();
    }
    return controller;
}

void NavButtonHostController::Unmount() {
    // The fields are emptied before Dispose is called, so a call that comes back here finds
    // nothing mounted. The controller ends before its view is released.
    _mountedLocation.reset();
    if (auto controller = std::exchange(_controller, nullptr)) {
        controller->Dispose();
    }
    _button = {};
}

}  // namespace Kavo::Core
