/*
 * Sets a made-up phone as the device and checks the tier for one changed value after the other.
 */
#include <gtest/gtest.h>

#include "Engine/Host/DesktopDevice.h"

#include "Kavo/Core/Utility/DeviceTier.h"

namespace Kavo::Core {

// Zero memory and processors stand for a device that doesn't tell them.
struct Phone : DesktopDevice {
    std::string GraphicsApi() const override { return Api; }
    int SystemMemoryMb() const override { return Memory; }
    int ProcessorCount() const override { return Processors; }
    std::string Api = "Vulkan";
    int Memory = 0;
    int Processors = 0;
};

TEST(DeviceTierTests, OldOrSmallDevicesAreLow) {
    const auto phone = Make<Phone>();
    SetDevice(phone);
    auto tier = [&](const char* api, int memory, int processors) {
        phone->Api = api;
        phone->Memory = memory;
        phone->Processors = processors;
        return GetDeviceTier();
    };
    EXPECT_EQ(tier("Vulkan", 8192, 8), DeviceTier::High);
    // Unknown values don't lower the tier.
    EXPECT_EQ(tier("Vulkan", 0, 0), DeviceTier::High);
    EXPECT_EQ(tier("Vulkan", 6144, 8), DeviceTier::Low);
    EXPECT_EQ(tier("Vulkan", 8192, 4), DeviceTier::Low);
    EXPECT_EQ(tier("OpenGLES3", 8192, 8), DeviceTier::Low);
    // The device is shared through Device(), so the phone is taken out before the test ends.
    SetDevice(nullptr);
}

}  // namespace Kavo::Core
