/*
 * Sorts a device into a tier by its graphics API, memory and processors; one weak value is enough
 * for Low.
 */
#include "Kavo/Core/Utility/DeviceTier.h"

#include "Engine/Host/Device.h"

namespace Kavo::Core {

DeviceTier GetDeviceTier() {
    constexpr int LowMemoryThresholdMb = 6500;
    constexpr int LowProcessorCount = 4;
    const auto& device = Device();
    // Values of 0 or below count as unknown. 6499 MB is low, 6500 is not; 4 processors are low, 5
    // are not.
    auto isAtMost = [](int value, int limit) { return value > 0 && value <= limit; };
    bool isLow = device.GraphicsApi().starts_with("OpenGL") ||
                 isAtMost(device.SystemMemoryMb(), LowMemoryThresholdMb - 1) ||
                 isAtMost(device.ProcessorCount(), LowProcessorCount);
    return isLow ? DeviceTier::Low : DeviceTier::High;
}

}  // namespace Kavo::Core
