#pragma once

#include "Base/Reactive.h"
#include "Kavo/Core/Presentation/NavButtons/NavButtonsFeature.h"

namespace Kavo::Core {

// Whether a feature wants its button to be seen.
class INavButtonAvailabilityProvider {
public:
    virtual ~INavButtonAvailabilityProvider() = default;
    virtual IReadonlyReactiveProperty<bool>& IsAvailable() = 0;
};

class NavButtonAlwaysAvailableAvailabilityProvider final : public Object, public INavButtonAvailabilityProvider {
public:
    IReadonlyReactiveProperty<bool>& IsAvailable() override { return _isAvailable; }

private:
    ReactiveProperty<bool> _isAvailable{true};
};

// The buttons that features offer.
class NavButtonsRegistry final : public Object {
public:
    Event<>& Updated() { return _updated; }

    // Adds the button until the subscription ends. Throws if the id is taken.
    [[nodiscard]] Subscription RegisterNavButton(NavButtonId id, Ref<INavButtonAvailabilityProvider> provider);
    bool IsAvailable(NavButtonId id) const;

private:
    struct Entry {
        Ref<INavButtonAvailabilityProvider> Provider;
        Subscription Changed;
    };
    void OnChanged(bool) { _updated.Raise(); }
    void Remove(NavButtonId id);

    std::map<NavButtonId, Entry> _buttons;
    Event<> _updated;
};

class NavButtonsPanelState final : public Object {
public:
    Event<>& ActiveButtonsChanged() { return _changed; }
    // In the order in which they became active, not in that of the display.
    const std::vector<NavButtonId>& ActiveButtons() const { return _active; }
    bool IsActive(NavButtonId id) const { return std::ranges::find(_active, id) != _active.end(); }
    void SetActive(NavButtonId id, bool isActive);

private:
    std::vector<NavButtonId> _active;
    Event<> _changed;
};

class INavButtonsService {
public:
    virtual ~INavButtonsService() = default;
    virtual void Activate() = 0;
    virtual void Deactivate() = 0;
    virtual const std::map<NavButtonsPanelLocation, Ref<NavButtonsPanelState>>& PanelStates() const = 0;
    // The panel in which the button is active: the left one, if both have it. Empty if none has.
    std::optional<NavButtonsPanelLocation> FindActive(NavButtonId id) const;
};

// Keeps the lists of active buttons up to date, whether the lobby is seen or not.
class NavButtonsService final : public Object, public INavButtonsService {
public:
    NavButtonsService(Ref<NavButtonsFeatureConfiguration> configuration, Ref<NavButtonsRegistry> registry)
        : _configuration(std::move(configuration)), _registry(std::move(registry)) {}

    void Activate() override;
    void Deactivate() override { _updated.Reset(); }
    const std::map<NavButtonsPanelLocation, Ref<NavButtonsPanelState>>& PanelStates() const override { return _panels; }

private:
    void OnRegistryUpdated();

    Ref<NavButtonsFeatureConfiguration> _configuration;
    Ref<NavButtonsRegistry> _registry;
    std::map<NavButtonsPanelLocation, Ref<NavButtonsPanelState>> _panels;
    Subscription _updated;
};

// Keeps the nav buttons' service active while the app's features run. Starts before the features that have buttons.
class NavButtonsFeatureController final : public ControllerWithResultBase<> {
public:
    explicit NavButtonsFeatureController(Ref<INavButtonsService> service) : _service(std::move(service)) {}

private:
    void OnStart() override {
        ControllerWithResultBase::OnStart();
        _service->Activate();
    }
    void OnStop() override {
        _service->Deactivate();
        ControllerWithResultBase::OnStop();
    }

    Ref<INavButtonsService> _service;
};

}  // namespace Kavo::Core
