/*
 * Keeps a value from 0 to 1 and shows it through the anchors of Fill and Knob; pointer events
 * reach it by way of Follow.
 */
#include "Engine/UI/Slider.h"

#include "Engine/UI/Camera.h"

namespace Engine {

COMPONENT(Slider);

void Slider::SetValue(float value) {
    float before = _value;
    SetWithoutNotify(value);
    // Compared after the clamp: setting 1.5 on a full slider raises nothing.
    if (!NearlyEqual(before, _value)) {
        Changed.Raise(_value);
    }
}

void Slider::SetWithoutNotify(float value) {
    _value = std::clamp(value, 0.0f, 1.0f);
    if (Fill) {
        Fill->SetAnchors({0, Fill->AnchorMin().Y}, {_value, Fill->AnchorMax().Y});
    }
    if (Knob) {
        Knob->SetAnchors({_value, Knob->AnchorMin().Y}, {_value, Knob->AnchorMax().Y});
    }
}

void Slider::OnCreated() {
    Component::OnCreated();
    SetWithoutNotify(_value);
}

void Slider::Follow(const PointerEvent& event) {
    auto rect = OwnTransform().Rect();
    auto point = ScreenToLocal(OwnTransform(), event.Position, event.Camera);
    // Without a width, the division below would be by zero.
    if (Interactable && point && rect.Width > 0) {
        SetValue((point->X - rect.X) / rect.Width);
    }
}

}  // namespace Engine
