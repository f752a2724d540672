#pragma once

#include "Kavo/Core/FeatureManager/FeatureState.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"

namespace Kavo::Core {

// For what a feature stores together with a price or a reward: one transaction around the change, which saves the state
// itself. If it fails, nothing is remembered either: the state is as it was, tells so, and the error goes on. Listeners
// of Changed run inside the failing call then, so they must not try the same again.
template <class TState>
void StoreOrRevert(IKeyValueStorage& storage, TState& state, const std::function<void()>& change) {
    const auto data = state.Data();
    auto before = *data;
    try {
        auto transaction = storage.BeginTransaction();
        change();
        transaction.Commit();
    } catch (...) {
        // Of several partitions the store has brought it anew already.
        if (state.Data() == data) {
            *data = std::move(before);
            state.RaiseChanged();
        }
        throw;
    }
}

}  // namespace Kavo::Core
