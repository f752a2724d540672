#include "Kavo/Core/UI/Buttons/AnimatedToggleButton.h"

namespace Kavo::Core {

COMPONENT(AnimatedToggleButton);

void AnimatedToggleButton::SetIsOn(bool isOn) {
    if (_isOn != isOn) {
        SetIsOnWithoutNotify(isOn);
        ValueChanged.Raise(isOn);
    }
}

void AnimatedToggleButton::SetIsOnWithoutNotify(bool isOn) {
    _isOn = isOn;
    ShowValue();
}

void AnimatedToggleButton::OnPointerClick(const PointerEvent& event) {
    // Asked first, because a handler of Clicked may switch the button off.
    bool isAccepted = IsActiveAndEnabled() && IsInteractable();
    AnimatedButton::OnPointerClick(event);
    if (isAccepted) {
        SetIsOn(!_isOn);
    }
}

void AnimatedToggleButton::OnCreated() {
    AnimatedButton::OnCreated();
    ShowValue();
}

void AnimatedToggleButton::ShowValue() {
    for (const auto& object : On) {
        object->SetActive(_isOn);
    }
    for (const auto& object : Off) {
        object->SetActive(!_isOn);
    }
}

}  // namespace Kavo::Core
