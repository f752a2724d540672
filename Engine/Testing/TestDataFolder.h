#pragma once

#include "Base/Testing/TestFolder.h"
#include "Engine/Host/DesktopDevice.h"

namespace Engine {

// The app's data folder of one test, on a device that opens no browser, with stored settings that are empty. Each
// TestGame has one.
class TestDataFolder : public TestFolder {
public:
    TestDataFolder();
    ~TestDataFolder();

    const Ref<DesktopDevice> Device = Make<DesktopDevice>();

private:
    Ref<IDevice> _before;
};

}  // namespace Engine
