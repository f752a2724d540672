#include "Kavo/Core/Storage/Testing/TestStorage.h"

#include "Base/Guid.h"

namespace Kavo::Core {

TestFolder::TestFolder() : Path(std::filesystem::temp_directory_path() / ("kavo-" + Guid::New().Digits())) {
    std::filesystem::create_directory(Path);
}

TestFolder::~TestFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(Path, ignored);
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
