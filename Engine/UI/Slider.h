#pragma once

#include "Base/Event.h"
#include "Engine/UI/PointerEvents.h"

namespace Engine {

// A value from 0 to 1 along its width, set by tap and drag.
class Slider : public Component, public IPointerDown, public IDraggable {
public:
    bool Interactable = true;
    // Reaches from the left end to the value.
    Handle<RectTransform> Fill;
    // Stands at the value.
    Handle<RectTransform> Knob;

    // On real changes only.
    Event<float> Changed;

    float Value() const { return _value; }
    void SetValue(float value);
    void SetWithoutNotify(float value);

    void OnPointerDown(const PointerEvent& event) override { Follow(event); }
    void OnDrag(const PointerEvent& event) override { Follow(event); }
    void OnCreated() override;

private:
    void Follow(const PointerEvent& event);

    float _value = 0;

    BOOST_DESCRIBE_CLASS(Slider, (Component), (Interactable, Fill, Knob), (), (_value))
};

}  // namespace Engine
