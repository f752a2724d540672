/*
 * Makes the test's own device the current one and later restores the earlier one, with empty
 * preferences both times.
 */
#include "Engine/Testing/TestDataFolder.h"

#include "Engine/Preferences.h"

namespace Engine {

TestDataFolder::TestDataFolder() {
    Device->Folder = Path;
    Device->OpensUrls = false;
    _before = SetDevice(Device);
    Preferences::Current() = {};
}

TestDataFolder::~TestDataFolder() {
    Preferences::Current() = {};
    SetDevice(_before);
}

}  // namespace Engine
