#pragma once

#include "Engine/UI/PointerInput.h"

namespace TestAutomation {

using namespace Base;
using namespace Engine;

// Where things are on the screen, as the player sees them: pixels from the bottom left.
namespace ScreenPlace {

// The rectangle of an object on a canvas; around its sprites, or a single pixel, in the world. Zero if no camera sees
// it.
Rect Of(const SceneObject& object);
// Not on an edge either.
bool IsOnScreen(Vector2 point);
// Whether a tap on its middle reaches what takes the object's clicks.
bool IsTouchable(const SceneObject& object);

}  // namespace ScreenPlace

}  // namespace TestAutomation
