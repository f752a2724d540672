#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"

namespace Kavo::Features::Payments {

// Commits the outermost scope of a transaction. Returns false if nothing is stored, because a scope within has
// discarded everything.
inline bool TryCommit(IKeyValueStorage& storage, Transaction& transaction) {
    const auto isStored = std::make_shared<bool>(false);
    storage.RunAfterCommit([isStored] { *isStored = true; });
    transaction.Commit();
    // The store may keep the action for later, which also means success. It drops the action of a discarded
    // transaction.
    return *isStored || isStored.use_count() > 1;
}

}  // namespace Kavo::Features::Payments
