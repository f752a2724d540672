#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"

namespace Kavo::Core {

class IDatabase;

// Whether the back end's copy of the player's state still has to be fetched: so it is after an installation, after a
// damaged database began anew, and when partitions turn out to be damaged.
namespace RestoreMarker {

// Call this when the store has loaded. A store that holds partitions needs no copy. This is decided once for each
// database.
void Initialize(IDatabase& database, IKeyValueStorage& storage);
void Request(IDatabase& database);
// False while the database is closed.
bool IsPending(IDatabase& database);
void Complete(IDatabase& database);

}  // namespace RestoreMarker

}  // namespace Kavo::Core
