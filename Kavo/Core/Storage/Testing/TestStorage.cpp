#include "Kavo/Core/Storage/Testing/TestStorage.h"

#include "Base/Guid.h"
#include "Engine/Host/DesktopDevice.h"
#include "Engine/Preferences.h"

namespace Kavo::Core {

TestFolder::TestFolder() : Path(std::filesystem::temp_directory_path() / ("kavo-" + Guid::New().Digits())) {
    std::filesystem::create_directory(Path);
}

TestFolder::~TestFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(Path, ignored);
}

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
