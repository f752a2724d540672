#pragma once

#include "Engine/UI/CanvasGroup.h"

#include "Kavo/Core/UI/Construct/ScreenConstructAnimator.h"

namespace Kavo::Core {

// For buttons that pay or remove: taps go through them until the screen around them has built itself up. Otherwise a
// double tap on what opens the screen would pay for something that the player hasn't seen.
class TouchableOnceConstructed : public Component {
public:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Refresh() { _canvasGroup->BlocksRaycasts = !_screen->IsConstructing(); }

    Handle<ScreenConstructAnimator> _screen;
    // Not described: as a view with fields of its own, it would take what stands on the button from the view around it.
    Handle<CanvasGroup> _canvasGroup;
    Subscription _started;
    Subscription _constructed;

    BOOST_DESCRIBE_CLASS(TouchableOnceConstructed, (Component), (), (), ())
};

}  // namespace Kavo::Core
