#pragma once

#include "Kavo/Core/Vibration/VibrationRequest.h"

namespace Kavo::Core {

// Confirms by a pulse what the player does.
class IVibrationSystem {
public:
    virtual ~IVibrationSystem() = default;

    virtual void Vibrate(VibrationRequest request) = 0;
    // The player's switch.
    virtual void SetEnabled(bool isEnabled) = 0;
};

}  // namespace Kavo::Core
