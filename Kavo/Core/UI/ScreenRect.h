#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// What a rectangle covers on the screen, in pixels from the bottom left, if it isn't turned. The whole screen for one
// that no camera sees.
Engine::Rect ScreenRectOf(const RectTransform& rect);

}  // namespace Kavo::Core
