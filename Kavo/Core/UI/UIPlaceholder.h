#pragma once

#include "Kavo/Core/UI/ScreenOverlayView.h"

namespace Kavo::Core {

// Where views are put on the main canvas, from the back to the front.
class UIPlaceholder : public Component {
public:
    Handle<SceneObject> ScreensContainer;
    Handle<SceneObject> FullScreenPopupsContainer;
    Handle<SceneObject> PopupsContainer;                // with their backdrops
    Handle<SceneObject> OverTransitionPopupsContainer;  // seen while a transition covers the screen
    Handle<SceneObject> OverlayContainer;
    Handle<SceneObject> FingerContainer;
    Handle<Core::ScreenOverlayView> ScreenOverlayView;

private:
    BOOST_DESCRIBE_CLASS(UIPlaceholder, (Component),
                         (ScreensContainer, FullScreenPopupsContainer, PopupsContainer, OverTransitionPopupsContainer,
                          OverlayContainer, FingerContainer, ScreenOverlayView),
                         (), ())
};

// Where the views of screen transitions are put.
class TransitionPlaceholder : public Component {
    BOOST_DESCRIBE_CLASS(TransitionPlaceholder, (Component), (), (), ())
};

}  // namespace Kavo::Core
