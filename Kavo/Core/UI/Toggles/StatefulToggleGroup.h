#pragma once

#include "Kavo/Core/UI/Toggles/StatefulToggle.h"

namespace Kavo::Core {

// Of the toggles on and below its object, one at most is on: turning one on turns the others off, with their events.
// Without AllowSwitchOff, the last one can't be turned off. Toggles that come later join when the group is next
// enabled.
class StatefulToggleGroup : public Component {
public:
    bool AllowSwitchOff = false;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnValueChanged(const StatefulToggle& changed, bool isOn);
    bool HasOtherOn(const StatefulToggle& toggle) const;

    std::vector<Handle<StatefulToggle>> _toggles;
    std::vector<Subscription> _valueChanged;

    BOOST_DESCRIBE_CLASS(StatefulToggleGroup, (Component), (AllowSwitchOff), (), ())
};

}  // namespace Kavo::Core
