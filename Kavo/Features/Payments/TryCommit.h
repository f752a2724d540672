#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"

namespace Kavo::Features::Payments {

// Ends the outermost scope of a transaction. False if nothing is stored, as somebody within has discarded it all.
inline bool TryCommit(IKeyValueStorage& storage, Transaction& transaction) {
    const auto isStored = std::make_shared<bool>(false);
    storage.RunAfterCommit([isStored] { *isStored = true; });
    transaction.Commit();
    // The store may keep the action for later, but forgets that of a discarded transaction.
    return *isStored || isStored.use_count() > 1;
}

}  // namespace Kavo::Features::Payments
