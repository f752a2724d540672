/*
 * Turns one progress value into the ring's fill, its colour and the angle of its tip, skipping
 * parts that aren't set.
 */
#include "Kavo/Core/UI/Progress/RadialProgressBarView.h"

namespace Kavo::Core {

COMPONENT(RadialProgressBarView);

void RadialProgressBarView::OnValueChanged(float value) {
    if (Bar) {
        Bar->Amount = value;
        if (Gradient) {
            Bar->Colour = Gradient->At(value);
        }
    }
    if (TipHolder) {
        // Negative angles turn clockwise: 0.25 gives -90 degrees.
        TipHolder->SetLocalEuler({0, 0, -360 * value});
    }
}

}  // namespace Kavo::Core
