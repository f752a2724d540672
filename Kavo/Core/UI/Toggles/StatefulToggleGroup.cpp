/*
 * Each toggle found on enabling gets a subscription, which turns the others off, and a CanTurnOff
 * callback, which refuses to let the last one go. Both refer back to the group, so disabling takes
 * both away.
 */
#include "Kavo/Core/UI/Toggles/StatefulToggleGroup.h"

namespace Kavo::Core {

COMPONENT(StatefulToggleGroup);

void StatefulToggleGroup::OnEnabled() {
    Component::OnEnabled();
    _toggles = Owner().AllInChildren<StatefulToggle>(true);
    for (const auto& toggle : _toggles) {
        _valueChanged.push_back(toggle->ValueChanged.Subscribe(
            this,
            [changed = toggle.Get()](StatefulToggleGroup* self, bool isOn) { self->OnValueChanged(*changed, isOn); }));
        toggle->CanTurnOff = [this, asked = toggle.Get()] { return AllowSwitchOff || HasOtherOn(*asked); };
    }
}

void StatefulToggleGroup::OnDisabled() {
    _valueChanged.clear();
    for (const auto& toggle : std::exchange(_toggles, {})) {
        if (toggle) {
            toggle->CanTurnOff = nullptr;
        }
    }
    Component::OnDisabled();
}

void StatefulToggleGroup::OnValueChanged(const StatefulToggle& changed, bool isOn) {
    if (!isOn) {
        return;
    }
    // Copied, because a handler may switch the group off.
    auto toggles = _toggles;
    for (const auto& toggle : toggles) {
        // The changed toggle is on by now, so HasOtherOn lets each of these go off even without
        // AllowSwitchOff. Their own events come back here with isOn false and end at once.
        if (toggle && toggle.Get() != &changed) {
            toggle->SetIsOn(false);
        }
    }
}

bool StatefulToggleGroup::HasOtherOn(const StatefulToggle& toggle) const {
    return std::ranges::any_of(_toggles,
                               [&](const auto& other) { return other && other.Get() != &toggle && other->IsOn(); });
}

}  // namespace Kavo::Core
