/*
 * Keeps the marker among the database's meta values, so it outlasts a restart, and writes it in a
 * transaction of its own.
 */
#include "Kavo/Core/Storage/RestoreMarker.h"

#include "Kavo/Core/Storage/IDatabase.h"

namespace Kavo::Core::RestoreMarker {

static constexpr std::string_view Name = "restore";
static constexpr std::string_view Pending = "pending";
static constexpr std::string_view Done = "done";

static void Write(IDatabase& database, std::string_view value) {
    const auto transaction = database.BeginTransaction();
    transaction->SetMeta(Name, value);
    transaction->Commit();
}

void Initialize(IDatabase& database, IKeyValueStorage& storage) {
    // A marker once set stays, even if the store has gained partitions since.
    if (!database.GetMeta(Name)) {
        Write(database, storage.GetPartitions().empty() ? Pending : Done);
    }
}

void Request(IDatabase& database) {
    Write(database, Pending);
}

bool IsPending(IDatabase& database) {
    // Asked in this order because SqliteDatabase throws from GetMeta while closed.
    return database.IsOpen() && database.GetMeta(Name) == Pending;
}

void Complete(IDatabase& database) {
    Write(database, Done);
}

}  // namespace Kavo::Core::RestoreMarker
