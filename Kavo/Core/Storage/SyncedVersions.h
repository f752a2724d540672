#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"

namespace Kavo::Core {

class IDatabase;

// Notes outside of the database which version of each partition the back end has. The database may be older than it
// was: its newest changes stand in a log beside it, which can be lost. Then the back end's copies count, however much
// the player does before they come.
namespace SyncedVersions {

// Call this after a sync.
void Remember(IKeyValueStorage& storage);
// Call this when the database is deleted, as the next one may hold another account.
void Forget();
// Call this when the store has loaded.
void Check(IDatabase& database, IKeyValueStorage& storage);

}  // namespace SyncedVersions

}  // namespace Kavo::Core
