#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"

namespace Kavo::Core {

class IDatabase;

// Whether the back end's copy of the player's state still has to be fetched: so it is after an installation, and after
// a damaged database began anew.
namespace RestoreMarker {

// When the store has loaded: a store that holds partitions needs nothing. Decided once for a database.
void Initialize(IDatabase& database, IKeyValueStorage& storage);
// False while the database is closed.
bool IsPending(IDatabase& database);
void Complete(IDatabase& database);

}  // namespace RestoreMarker

}  // namespace Kavo::Core
