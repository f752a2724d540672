#pragma once

#include "Engine/UI/PointerInput.h"

namespace TestAutomation {

using namespace Base;
using namespace Engine;

// Where things are on the screen, as the player sees them: pixels from the bottom left.
namespace ScreenPlace {

// The rectangle of an object. If it stands in the world and not on a canvas, this is the rectangle around its sprites,
// or a single pixel. Zero if no camera sees the object.
Rect Of(const SceneObject& object);
// False for points on the screen's edge, too.
bool IsOnScreen(Vector2 point);
// Whether a tap on its middle reaches what takes the object's clicks.
bool IsTouchable(const SceneObject& object);

}  // namespace ScreenPlace

}  // namespace TestAutomation
