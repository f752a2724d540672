#pragma once

#include "Kavo/Core/Vibration/VibrationRequest.h"

namespace Kavo::Core {

// Turns requests into pulses of the device's motor. Controls call it directly. At most one pulse a frame, and none
// while the last one still rings: what comes then is dropped. Nothing happens before Initialize() and after Shutdown().
class HapticController {
public:
    // The vibration system of the app scope calls these.
    static void Initialize();
    static void Shutdown();

    // The player's switch; outlives a restart of the app scope.
    static inline bool IsEnabled = true;

    static void PerformHaptic(VibrationRequest request);
};

}  // namespace Kavo::Core
