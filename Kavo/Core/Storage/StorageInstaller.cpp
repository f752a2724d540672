/*
 * Registers the state database and the store on top of it, and gives the store the steps that it
 * runs once loaded.
 */
#include "Kavo/Core/Storage/StorageInstaller.h"

#include "Base/SystemClock.h"
#include "Kavo/Core/Storage/JsonStateMigrator.h"
#include "Kavo/Core/Storage/KeyValueStorage.h"
#include "Kavo/Core/Storage/RestoreMarker.h"
#include "Kavo/Core/Storage/Sqlite/SqliteDatabase.h"
#include "Kavo/Core/Storage/SyncedVersions.h"
#include "Kavo/Core/Utility/AppStorage.h"

namespace Kavo::Core {

static Ref<KeyValueStorage> CreateStorage(Resolver& scope) {
    const auto database = scope.Resolve<IDatabase>();
    auto clock = scope.TryResolve<IClock>();
    // The callback holds its own reference to the database. Its order counts: the import comes
    // first, as the later steps judge the store by what it holds, and SyncedVersions::Check skips
    // a store that has no partitions yet.
    return Make<KeyValueStorage>(database, clock ? clock : Make<SystemClock>(), [database](IKeyValueStorage& storage) {
        JsonStateMigrator(*database, storage).Migrate(AppStorage::StatesDirectory());
        RestoreMarker::Initialize(*database, storage);
        SyncedVersions::Check(*database, storage);
    });
}

void StorageInstaller::Install(ContainerBuilder& builder) {
    builder
        .RegisterFactory<SqliteDatabase>(
            [](Resolver&) { return Make<SqliteDatabase>(AppStorage::StateDatabasePath()); })
        .As<IDatabase>();
    builder.RegisterFactory<KeyValueStorage>(CreateStorage).As<IKeyValueStorage>();
}

}  // namespace Kavo::Core
