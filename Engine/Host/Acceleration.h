#pragma once

#include "Base/Event.h"

namespace Engine {

// How hard the device is moved, in g; polled each frame. A desktop lies still.
float Acceleration();
// Lets tests set the acceleration, until the subscription ends.
[[nodiscard]] Base::Subscription SimulateAcceleration(float acceleration);

}  // namespace Engine
