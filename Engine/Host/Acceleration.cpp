/*
 * Keeps one acceleration for the whole process, which a simulation replaces until its subscription
 * ends and restores rest.
 */
#include "Engine/Host/Acceleration.h"

namespace Engine {

static constexpr float AtRest = 1;
static float current = AtRest;

float Acceleration() {
    return current;
}

Base::Subscription SimulateAcceleration(float acceleration) {
    current = acceleration;
    return Base::Subscription([] { current = AtRest; });
}

}  // namespace Engine
