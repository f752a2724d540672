#pragma once

#include "Engine/Animation/ClipPlayer.h"

#include "Kavo/Core/UI/Toggles/StatefulToggle.h"

namespace Kavo::Core {

// Plays the clip "Show" when its toggle turns on, and "Hide" when it turns off.
class StatefulToggleAnimation : public Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnValueChanged(bool isOn);

    Handle<StatefulToggle> _toggle;
    Handle<ClipPlayer> _animation;
    Subscription _valueChanged;

    BOOST_DESCRIBE_CLASS(StatefulToggleAnimation, (Component), (), (), (_toggle, _animation))
};

}  // namespace Kavo::Core
