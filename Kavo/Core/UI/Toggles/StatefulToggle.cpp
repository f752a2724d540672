/*
 * Taps and code both go through Change, which stores and shows a value unless it is already set or
 * CanTurnOff refuses. ValueChanged is raised after that, so its listeners find the new state in
 * place. Whether a finger holds the toggle is kept apart from its value, and Show combines the
 * two.
 */
#include "Kavo/Core/UI/Toggles/StatefulToggle.h"

#include "Kavo/Core/Vibration/HapticController.h"

namespace Kavo::Core {

COMPONENT(StatefulToggle);

void StatefulToggle::SetIsOn(bool isOn) {
    if (Change(isOn)) {
        ValueChanged.Raise(isOn);
    }
}

void StatefulToggle::SetIsOnWithoutNotify(bool isOn) {
    Change(isOn);
}

bool StatefulToggle::Change(bool isOn) {
    // CanTurnOff is asked only when the toggle is on and would really turn off.
    if (isOn == _isOn || (!isOn && CanTurnOff && !CanTurnOff())) {
        return false;
    }
    _isOn = isOn;
    Show();
    return true;
}

void StatefulToggle::OnPointerDown(const PointerEvent&) {
    SetPressed(true);
}

void StatefulToggle::OnPointerUp(const PointerEvent&) {
    if (HapticsEnabled) {
        HapticController::PerformHaptic({HapticFeedbackType, VibrationIntensity});
    }
    SetPressed(false);
}

void StatefulToggle::OnPointerClick(const PointerEvent&) {
    SetIsOn(!_isOn);
}

void StatefulToggle::OnCreated() {
    Component::OnCreated();
    Show();
}

void StatefulToggle::OnDisabled() {
    // A toggle switched off under a finger would otherwise still look pressed when it comes back.
    SetPressed(false);
    Component::OnDisabled();
}

void StatefulToggle::SetPressed(bool isPressed) {
    if (std::exchange(_isPressed, isPressed) != isPressed) {
        Show();
    }
}

void StatefulToggle::Show() {
    bool looksPressed = _isPressed && !Pressed.empty();
    const std::pair<const std::vector<Handle<SceneObject>>*, bool> looks[] = {
        {&On, _isOn}, {&Off, !_isOn}, {&Pressed, looksPressed}, {&Unpressed, !looksPressed}};
    for (const auto& [objects, isShown] : looks) {
        for (const auto& object : *objects) {
            object->SetActive(isShown);
        }
    }
}

}  // namespace Kavo::Core
