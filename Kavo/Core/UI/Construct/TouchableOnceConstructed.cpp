/*
 * Sets whether a canvas group blocks raycasts by the state of the screen above it, read anew at
 * both of the screen's events while this is enabled.
 */
#include "Kavo/Core/UI/Construct/TouchableOnceConstructed.h"

namespace Kavo::Core {

COMPONENT(TouchableOnceConstructed);

void TouchableOnceConstructed::OnCreated() {
    Component::OnCreated();
    _canvasGroup = Get<CanvasGroup>();
    if (!_canvasGroup) {
        _canvasGroup = Owner().Add<CanvasGroup>();
    }
}

void TouchableOnceConstructed::OnEnabled() {
    Component::OnEnabled();
    _screen = FindInParents<ScreenConstructAnimator>();
    if (_screen) {
        _started = _screen->ConstructionStarted.Subscribe(this, &TouchableOnceConstructed::Refresh);
        _constructed = _screen->Constructed.Subscribe(this, &TouchableOnceConstructed::Refresh);
        // The screen may be in the middle of its construction already, with its start event
        // missed.
        Refresh();
    }
}

void TouchableOnceConstructed::OnDisabled() {
    _started.Reset();
    _constructed.Reset();
    Component::OnDisabled();
}

}  // namespace Kavo::Core
