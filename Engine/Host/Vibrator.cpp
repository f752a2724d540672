/*
 * Records requests to vibrate in a list, which TakePulses hands over and empties.
 */
#include "Engine/Host/Vibrator.h"

#include <utility>

#include "Engine/Scene/Scene.h"

namespace Engine {

static constexpr std::size_t MostRemembered = 100;

Vibrator& Vibrator::Current() {
    return Scene::Current().Part<Vibrator>();
}

void Vibrator::Pulse(std::int64_t milliseconds, int amplitude) {
    // Without a reader the list would grow on, so the oldest pulse makes room.
    if (_pulses.size() == MostRemembered) {
        _pulses.erase(_pulses.begin());
    }
    _pulses.push_back({milliseconds, amplitude});
}

std::vector<Vibrator::Pulsed> Vibrator::TakePulses() {
    return std::exchange(_pulses, {});
}

}  // namespace Engine
