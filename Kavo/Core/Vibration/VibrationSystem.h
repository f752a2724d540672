#pragma once

#include "Kavo/Core/Vibration/IVibrationSystem.h"

namespace Kavo::Core {

// Wakes the motor with the app scope, and lets it rest after that.
class VibrationSystem final : public Object, public IVibrationSystem {
public:
    void Vibrate(VibrationRequest request) override;
    void SetEnabled(bool isEnabled) override;

    void Created() override;
    void Dispose() override;
};

}  // namespace Kavo::Core
