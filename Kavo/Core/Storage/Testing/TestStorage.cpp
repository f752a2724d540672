#include "Kavo/Core/Storage/Testing/TestStorage.h"

#include "Engine/Host/DesktopDevice.h"
#include "Engine/Preferences.h"

namespace Kavo::Core {

TestDataFolder::TestDataFolder() {
    const auto device = Make<DesktopDevice>();
    device->Folder = Path;
    SetDevice(device);
    Preferences::Current() = {};
}

TestDataFolder::~TestDataFolder() {
    Preferences::Current() = {};
    SetDevice(nullptr);
}

TestStorage::TestStorage() {
    Restart();
}

void TestStorage::Restart() {
    if (Storage) {
        Storage->Dispose();
    }
    Database = Make<SqliteDatabase>(File);
    Storage = Make<KeyValueStorage>(Database, Clock, [this](IKeyValueStorage& storage) {
        if (OnLoaded) {
            OnLoaded(storage);
        }
    });
}

}  // namespace Kavo::Core
