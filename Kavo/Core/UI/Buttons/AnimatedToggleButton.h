#pragma once

#include "Kavo/Core/UI/Buttons/AnimatedButton.h"

namespace Kavo::Core {

// An AnimatedButton that is on or off; each click that it accepts turns it over. The objects named On and Off are seen
// in that state only, and may each hold their own Default, Pressed and Disabled.
class AnimatedToggleButton : public AnimatedButton {
public:
    std::vector<Handle<SceneObject>> On;
    std::vector<Handle<SceneObject>> Off;

    // Raised with the new value, on real changes only.
    Event<bool> ValueChanged;

    bool IsOn() const { return _isOn; }
    void SetIsOn(bool isOn);
    void SetIsOnWithoutNotify(bool isOn);

    void OnPointerClick(const PointerEvent& event) override;
    void OnCreated() override;

private:
    void ShowValue();

    bool _isOn = false;

    BOOST_DESCRIBE_CLASS(AnimatedToggleButton, (AnimatedButton), (On, Off), (), (_isOn))
};

}  // namespace Kavo::Core
