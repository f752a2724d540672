#include "Kavo/Core/Vibration/VibrationSystem.h"

#include "Kavo/Core/Vibration/HapticController.h"

namespace Kavo::Core {

void VibrationSystem::Created() {
    Object::Created();
    HapticController::Initialize();
}

void VibrationSystem::Vibrate(VibrationRequest request) {
    HapticController::PerformHaptic(request);
}

void VibrationSystem::SetEnabled(bool isEnabled) {
    HapticController::IsEnabled = isEnabled;
}

void VibrationSystem::Dispose() {
    HapticController::Shutdown();
}

}  // namespace Kavo::Core
