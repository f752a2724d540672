/*
 * Brings the lobby's panels together with the nav buttons that are to stand in them.
 * NavButtonsPanelController registers the container of its view with the host, which raises an
 * event when the container comes and another when it goes. Whoever mounts a button listens to
 * these, creates the button below the container and then calls Place.
 */
#pragma once

#include "Engine/Scene/Transform.h"
#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Core/Presentation/NavButtons/NavButtonsFeature.h"

namespace Kavo::Core {

// Knows the containers in which the nav buttons stand while the lobby is loaded.
class INavButtonsPanelHost {
public:
    virtual ~INavButtonsPanelHost() = default;
    // Raised when TryGetContainer already returns the new container.
    virtual Event<NavButtonsPanelLocation>& ContainerRegistered() = 0;
    // Raised when the container and the list of its buttons are already forgotten, so listeners
    // must know themselves what they had mounted there.
    virtual Event<NavButtonsPanelLocation>& ContainerUnregistered() = 0;
    // Adds the container until the subscription ends.
    [[nodiscard]] virtual Subscription RegisterContainer(NavButtonsPanelLocation location,
                                                         Handle<RectTransform> container) = 0;
    // Null if the panel has no container.
    virtual Handle<RectTransform> TryGetContainer(NavButtonsPanelLocation location) const = 0;
    // Puts the button at its place among the others.
    virtual void Place(NavButtonsPanelLocation location, NavButtonId id, Handle<SceneObject> view) = 0;
    // Null if the button was not placed or its object is gone.
    virtual Handle<SceneObject> TryGetMountedView(NavButtonId id) const = 0;
};

class NavButtonsPanelHost final : public Object, public INavButtonsPanelHost {
public:
    explicit NavButtonsPanelHost(Ref<NavButtonsFeatureConfiguration> configuration)
        : _configuration(std::move(configuration)) {}

    Event<NavButtonsPanelLocation>& ContainerRegistered() override { return _registered; }
    Event<NavButtonsPanelLocation>& ContainerUnregistered() override { return _unregistered; }
    Subscription RegisterContainer(NavButtonsPanelLocation location, Handle<RectTransform> container) override;
    Handle<RectTransform> TryGetContainer(NavButtonsPanelLocation location) const override;
    void Place(NavButtonsPanelLocation location, NavButtonId id, Handle<SceneObject> view) override;
    Handle<SceneObject> TryGetMountedView(NavButtonId id) const override;

private:
    struct Panel {
        Handle<RectTransform> Container;
        // Placing an id again replaces its view. The map is sorted by the enum, not by the display
        // order, which Place takes from the configuration.
        std::map<NavButtonId, Handle<SceneObject>> Mounted;
    };

    Ref<NavButtonsFeatureConfiguration> _configuration;
    std::map<NavButtonsPanelLocation, Panel> _panels;
    Event<NavButtonsPanelLocation> _registered;
    Event<NavButtonsPanelLocation> _unregistered;
};

// The nav buttons on one side of the lobby.
class NavButtonsPanelWidgetView : public Component, public virtual IView {
public:
    Handle<RectTransform> ButtonsContainer() const { return _buttonsContainer; }
    NavButtonsPanelLocation Location() const { return _location; }

private:
    Handle<RectTransform> _buttonsContainer;
    NavButtonsPanelLocation _location = NavButtonsPanelLocation::left;

    // Boost.Describe knows only the members named here, so a new field must be added to the list
    // to be seen by reflection.
    BOOST_DESCRIBE_CLASS(NavButtonsPanelWidgetView, (Component), (), (), (_buttonsContainer, _location))
};

class NavButtonsPanelController final : public ViewController<NavButtonsPanelWidgetView>, public IInitializable {
public:
    explicit NavButtonsPanelController(Ref<INavButtonsPanelHost> host) : _host(std::move(host)) {}
    // Needs the view, so SetView must come first. The subscription is handed to AddDisposable
    // because the container is registered only as long as it lasts.
    void Initialize() override {
        AddDisposable(_host->RegisterContainer(View()->Location(), View()->ButtonsContainer()));
    }

private:
    Ref<INavButtonsPanelHost> _host;
};

}  // namespace Kavo::Core
