/*
 * Compares Progress with the value last shown in each LateUpdate and hands a new one to the
 * subclass through OnValueChanged.
 */
#include "Kavo/Core/UI/Animation/AnimatedValueBaseView.h"

namespace Kavo::Core {

COMPONENT(AlphaSetterView);

void AnimatedValueBaseView::Initialize() {
    Progress = 0;
    // Equal to Progress, so the next LateUpdate doesn't show the 0 again.
    _value = 0;
    OnValueChanged(0);
}

void AnimatedValueBaseView::LateUpdate() {
    if (ForceUpdate || !NearlyEqual(_value, Progress)) {
        _value = Progress;
        OnValueChanged(Progress);
    }
}

void AlphaSetterView::OnValueChanged(float value) {
    for (const auto& graphic : Faded) {
        if (graphic) {
            graphic->Colour.A = value;
        }
    }
}

}  // namespace Kavo::Core
