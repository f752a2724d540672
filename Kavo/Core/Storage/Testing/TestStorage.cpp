/*
 * Disposes the old store before opening another on the same file, so the new one knows just what
 * was saved.
 */
#include "Kavo/Core/Storage/Testing/TestStorage.h"

namespace Kavo::Core {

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
