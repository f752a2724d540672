/*
 * It listens to its toggle only while enabled, so a change made at other times, or by
 * SetIsOnWithoutNotify, plays no clip.
 */
#include "Kavo/Core/UI/Toggles/StatefulToggleAnimation.h"

namespace Kavo::Core {

COMPONENT(StatefulToggleAnimation);

void StatefulToggleAnimation::OnEnabled() {
    Component::OnEnabled();
    if (_toggle) {
        _valueChanged = _toggle->ValueChanged.Subscribe(this, &StatefulToggleAnimation::OnValueChanged);
    }
}

void StatefulToggleAnimation::OnDisabled() {
    _valueChanged = {};
    Component::OnDisabled();
}

void StatefulToggleAnimation::OnValueChanged(bool isOn) {
    _animation->Play(isOn ? "Show" : "Hide");
}

}  // namespace Kavo::Core
