#pragma once

#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/Presentation/NavButtons/NavButtonProviders.h"
#include "Kavo/Core/Presentation/NavButtons/NavButtonsPanelHost.h"

namespace Kavo::Core {

// The view of a nav button. Its controller is registered in the feature's scope, for the view's class.
class INavButton : public virtual IView {};

// Runs in the scope of a feature: shows its nav button while that is active and the lobby is there. The argument is the
// asset key of the button.
class NavButtonHostController final : public ViewControllerWithResultBase<std::string> {
public:
    NavButtonHostController(Ref<NavButtonsRegistry> registry, Ref<INavButtonsService> service,
                            Ref<INavButtonAvailabilityProvider> availability, Ref<const NavButtonId> id,
                            Ref<INavButtonsPanelHost> panels)
        : _registry(std::move(registry)),
          _service(std::move(service)),
          _availability(std::move(availability)),
          _id(*id),
          _panels(std::move(panels)) {}

    void Injected(Resolver& scope) override;

private:
    void OnStart() override;
    void OnStop() override;
    void Sync();
    void OnContainerRegistered(NavButtonsPanelLocation) { Sync(); }
    void OnContainerUnregistered(NavButtonsPanelLocation location);
    Task<> MountAsync(NavButtonsPanelLocation location, CancellationToken token);
    // Returns the button's controller. Without an INavButton, or a controller for it, returns null and reports that.
    Ref<IViewController> Bind(const SceneObject& object);
    void Unmount();

    Ref<NavButtonsRegistry> _registry;
    Ref<INavButtonsService> _service;
    Ref<INavButtonAvailabilityProvider> _availability;
    NavButtonId _id;
    Ref<INavButtonsPanelHost> _panels;
    Ref<Resolver> _scope;
    InstanceResource _button;
    Ref<IViewController> _controller;
    std::optional<NavButtonsPanelLocation> _mountedLocation;
    bool _isLoading = false;
};

}  // namespace Kavo::Core
