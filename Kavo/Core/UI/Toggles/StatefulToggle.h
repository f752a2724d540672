#pragma once

#include "Base/Event.h"
#include "Engine/UI/PointerEvents.h"

#include "Kavo/Core/Vibration/VibrationRequest.h"

namespace Kavo::Core {

// On or off, turned over by each tap: tabs, choices. The objects named On and Off are seen in that state only; those
// named Pressed and Unpressed, in them or beside them, while a finger holds the toggle or doesn't. Without any Pressed
// one, the others stay. Each release gives a pulse, also where the value stays.
class StatefulToggle : public Component, public IPointerDown, public IPointerUp, public IPointerClick {
public:
    std::vector<Handle<SceneObject>> On;
    std::vector<Handle<SceneObject>> Off;
    std::vector<Handle<SceneObject>> Pressed;
    std::vector<Handle<SceneObject>> Unpressed;
    bool HapticsEnabled = true;
    VibrationType HapticFeedbackType = VibrationType::Soft;
    float VibrationIntensity = 1;

    // Raised with the new value, on real changes only.
    Event<bool> ValueChanged;
    // Asked before the toggle turns off, also by code. Without this function it always may.
    std::function<bool()> CanTurnOff;

    bool IsOn() const { return _isOn; }
    void SetIsOn(bool isOn);
    void SetIsOnWithoutNotify(bool isOn);

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnCreated() override;
    void OnDisabled() override;

private:
    // Returns false if the toggle stays as it is.
    bool Change(bool isOn);
    void SetPressed(bool isPressed);
    void Show();

    bool _isOn = false;
    bool _isPressed = false;

    BOOST_DESCRIBE_CLASS(StatefulToggle, (Component),
                         (On, Off, Pressed, Unpressed, HapticsEnabled, HapticFeedbackType, VibrationIntensity), (),
                         (_isOn))
};

}  // namespace Kavo::Core
