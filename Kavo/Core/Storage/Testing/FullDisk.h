#pragma once

#include "Kavo/Core/Storage/Sqlite/SqliteDatabase.h"
#include "Kavo/Core/Storage/StorageException.h"
#include "Kavo/Core/Utility/AppStorage.h"

namespace Kavo::Core {

// The database of the store, on a disk that a test can fill up. Register it after the store:
//
//     builder.Register<FullDisk>(Lifetime::Singleton).As<IDatabase>();
//     scope->Resolve<FullDisk>()->IsFull = true;
class FullDisk final : public SqliteDatabase {
public:
    FullDisk() : SqliteDatabase(AppStorage::StateDatabasePath()) {}
    std::unique_ptr<IDatabaseTransaction> BeginTransaction() override {
        if (IsFull) {
            throw StorageException("The disk is full.");
        }
        return SqliteDatabase::BeginTransaction();
    }

    bool IsFull = false;
};

}  // namespace Kavo::Core
