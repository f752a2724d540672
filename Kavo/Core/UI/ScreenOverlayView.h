#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// Lies over everything and takes all taps while it is visible.
class ScreenOverlayView : public Component {
public:
    void SetVisible(bool isVisible) { Owner().SetActive(isVisible); }

private:
    BOOST_DESCRIBE_CLASS(ScreenOverlayView, (Component), (), (), ())
};

}  // namespace Kavo::Core
