/*
 * Counts clicks against a window that opens with the first one, and starts over once enough of
 * them have raised Triggered.
 */
#include "Kavo/Core/UI/Buttons/MultipleClickDetector.h"

namespace Kavo::Core {

COMPONENT(MultipleClickDetector);

void MultipleClickDetector::OnPointerClick(const PointerEvent&) {
    double now = FrameClockOfProcess().Unscaled();
    if (_count == 0 || now - _firstClickTime > WindowSeconds) {
        _firstClickTime = now;
        _count = 1;
    } else if (++_count >= RequiredClicks) {
        _count = 0;
        Triggered.Raise();
    }
}

}  // namespace Kavo::Core
