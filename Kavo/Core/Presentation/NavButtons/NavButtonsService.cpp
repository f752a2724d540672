/*
 * Works out which nav buttons are active in each panel: those that the configuration lists there
 * and whose provider says they are available. The registry raises Updated when a button is added
 * or removed or its availability changes. The service then goes through the panels and passes the
 * result to their states, which raise an event only for real differences. Activate must come
 * first, as it makes these states.
 */
#include "Kavo/Core/Presentation/NavButtons/NavButtonsService.h"

namespace Kavo::Core {

std::vector<NavButtonId> NavButtonsFeatureConfiguration::ButtonsOf(NavButtonsPanelLocation location) const {
    std::vector<NavButtonId> buttons;
    const auto entry = GetActiveEntry();
    if (!entry || !entry->Data) {
        return buttons;
    }
    const auto panel = entry->Data->Panels.find(std::string(Enums::Name(location)));
    if (panel != entry->Data->Panels.end()) {
        for (const auto& name : panel->second.Buttons) {
            const auto id = Enums::Parse<NavButtonId>(name);
            // Only the exact name counts, whatever other spellings Parse may accept.
            if (id && Enums::Name(*id) == name) {
                buttons.push_back(*id);
            }
        }
    }
    return buttons;
}

Subscription NavButtonsRegistry::RegisterNavButton(NavButtonId id, Ref<INavButtonAvailabilityProvider> provider) {
    if (_buttons.contains(id)) {
        throw InvalidOperationError(Text::Format("Nav button with id {0} is already registered", Enums::Name(id)));
    }
    // Kept in the entry beside the provider, so Remove ends it too.
    auto changed = provider->IsAvailable().Changed().Subscribe(this, &NavButtonsRegistry::OnChanged);
    _buttons[id] = {std::move(provider), std::move(changed)};
    _updated.Raise();
    return Subscription([weak = Weak<NavButtonsRegistry>(Self(this)), id] {
        if (const auto registry = weak.lock()) {
            registry->Remove(id);
        }
    });
}

void NavButtonsRegistry::Remove(NavButtonId id) {
    _buttons.erase(id);
    _updated.Raise();
}

bool NavButtonsRegistry::IsAvailable(NavButtonId id) const {
    const auto button = _buttons.find(id);
    return button != _buttons.end() && button->second.Provider->IsAvailable().Value();
}

void NavButtonsPanelState::SetActive(NavButtonId id, bool isActive) {
    // Keeps an id from being listed twice, and lets the service pass all wanted buttons each time
    // without raising needless events.
    if (isActive == IsActive(id)) {
        return;
    }
    if (isActive) {
        _active.push_back(id);
    } else {
        std::erase(_active, id);
    }
    _changed.Raise();
}

std::optional<NavButtonsPanelLocation> INavButtonsService::FindActive(NavButtonId id) const {
    // The map is sorted by the enum, in which left comes before right, so left wins.
    for (const auto& [location, panel] : PanelStates()) {
        if (panel->IsActive(id)) {
            return location;
        }
    }
    return std::nullopt;
}

void NavButtonsService::Activate() {
    for (const auto location : Enums::All<NavButtonsPanelLocation>()) {
        _panels[location] = Make<NavButtonsPanelState>();
    }
    _updated = _registry->Updated().Subscribe(this, &NavButtonsService::OnRegistryUpdated);
    // Takes in the buttons that were registered before the subscription.
    OnRegistryUpdated();
}

void NavButtonsService::OnRegistryUpdated() {
    for (const auto& [location, panel] : _panels) {
        auto wanted = _configuration->ButtonsOf(location);
        // With puzzles and offer configured but only offer available, offer is left. If puzzles
        // was active, it is taken out below before offer is added.
        std::erase_if(wanted, [&](NavButtonId id) { return !_registry->IsAvailable(id); });
        // Copied, because whoever hears of a change may cause the next one.
        const auto state = panel;
        for (const auto id : std::vector(state->ActiveButtons())) {
            if (std::ranges::find(wanted, id) == wanted.end()) {
                state->SetActive(id, false);
            }
        }
        for (const auto id : wanted) {
            state->SetActive(id, true);
        }
    }
}

}  // namespace Kavo::Core
