#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"

namespace Kavo::Core {

class IDatabase;

// Up to where the back end has each partition, noted outside of the database. That may be older than it was: its newest
// changes stand in a log beside it, which can be lost. Then the back end's copies count, however much the player does
// before they come.
namespace SyncedVersions {

// After a sync.
void Remember(IKeyValueStorage& storage);
// With the database, which the next one may fill with another account.
void Forget();
// When the store has loaded.
void Check(IDatabase& database, IKeyValueStorage& storage);

}  // namespace SyncedVersions

}  // namespace Kavo::Core
