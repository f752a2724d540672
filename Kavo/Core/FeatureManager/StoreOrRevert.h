#pragma once

#include "Kavo/Core/FeatureManager/FeatureState.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"

namespace Kavo::Core {

// Stores a change of a feature's state together with a price or a reward: runs `change`, which saves the state itself,
// in one transaction. If that fails, the state is as it was before, raises Changed, and the error goes on. Listeners of
// Changed run inside the failing call then, so they must not try the same again.
template <class TState>
void StoreOrRevert(IKeyValueStorage& storage, TState& state, const std::function<void()>& change) {
    const auto data = state.Data();
    auto before = *data;
    try {
        auto transaction = storage.BeginTransaction();
        change();
        transaction.Commit();
    } catch (...) {
        // If the change wrote to several partitions, the feature manager has loaded the state again already.
        if (state.Data() == data) {
            *data = std::move(before);
            state.RaiseChanged();
        }
        throw;
    }
}

}  // namespace Kavo::Core
