#pragma once

#include "Kavo/Core/Vibration/IVibrationSystem.h"

namespace Kavo::Core {

// Starts the HapticController with the app scope, and ends it with that.
class VibrationSystem final : public Object, public IVibrationSystem {
public:
    void Vibrate(VibrationRequest request) override;
    void SetEnabled(bool isEnabled) override;

    void Created() override;
    void Dispose() override;
};

}  // namespace Kavo::Core
