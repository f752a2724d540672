#pragma once

#include "Engine/UI/Button.h"

#include "Kavo/Core/Vibration/VibrationRequest.h"

namespace Kavo::Core {

// A pulse with each click of the button beside it.
class HapticButton : public Component {
public:
    VibrationType Type = VibrationType::Soft;
    float Intensity = 1;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnClicked();

    Subscription _clicked;

    BOOST_DESCRIBE_CLASS(HapticButton, (Component), (Type, Intensity), (), ())
};

// A pulse when a clip calls Trigger, or when its object is switched on.
class HapticTriggerComponent : public Component {
public:
    VibrationType Type = VibrationType::Soft;
    bool TriggerOnEnable = false;

    void Trigger();

    void OnEnabled() override;

private:
    BOOST_DESCRIBE_CLASS(HapticTriggerComponent, (Component), (Type, TriggerOnEnable, Trigger), (), ())
};

}  // namespace Kavo::Core
