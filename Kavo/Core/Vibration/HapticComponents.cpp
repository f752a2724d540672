/*
 * Turns clicks, clip calls and enabling into requests to HapticController. The button's
 * subscription lives from enabling to disabling, so a disabled HapticButton gives no pulse.
 */
#include "Kavo/Core/Vibration/HapticComponents.h"

#include "Kavo/Core/Vibration/HapticController.h"

namespace Kavo::Core {

COMPONENT(HapticButton);
COMPONENT(HapticTriggerComponent);

void HapticButton::OnEnabled() {
    Component::OnEnabled();
    // Without a button beside it, the component does nothing.
    if (auto button = Get<Button>()) {
        _clicked = button->Clicked.Subscribe(this, &HapticButton::OnClicked);
    }
}

void HapticButton::OnDisabled() {
    _clicked = {};
    Component::OnDisabled();
}

void HapticButton::OnClicked() {
    HapticController::PerformHaptic({Type, Intensity});
}

void HapticTriggerComponent::Trigger() {
    // Passes no intensity, so the request's own default applies.
    HapticController::PerformHaptic({Type});
}

void HapticTriggerComponent::OnEnabled() {
    Component::OnEnabled();
    if (TriggerOnEnable) {
        Trigger();
    }
}

}  // namespace Kavo::Core
