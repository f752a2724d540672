/*
 * Brings configurations and states from storage into memory at the start, and keeps the states and
 * the storage in step afterwards. The configurations are restored concurrently, the states then
 * load one by one, and only after that are the storage's events, the lifetimes and the sync
 * connected. Later a state's save signal ends in a storage transaction, while a discarded key or a
 * replaced partition leads back into a reload. A feature that fails to load is reported and the
 * others go on.
 */
#include "Kavo/Core/FeatureManager/FeaturesManager.h"

namespace Kavo::Core {

static const ClassLogger Log("FeaturesManager");

Task<> FeaturesManager::InitializeAsync(CancellationToken token) {
    std::vector<Task<>> restoring;
    for (const auto& configuration : _configurations) {
        restoring.push_back(RestoreAsync(configuration, token));
    }
    co_await WhenAll(std::move(restoring));
    token.ThrowIfCancelled();
    // Loaded after the configurations, because the states may look at those.
    for (const auto& state : _states) {
        Load(state);
    }
    // Both handlers walk _loaded, so they are connected once it is filled.
    _discarded = _storage->Discarded().Subscribe(this, &FeaturesManager::OnDiscarded);
    _replaced = _storage->Replaced().Subscribe(this, &FeaturesManager::OnReplaced);
    _lifetimes->Start();
    // The lambda holds its own reference to the sync and none to this manager.
    _scheduler->Start([sync = _sync](FeatureSyncScope scope, CancellationToken lifetime) {
        return sync->SyncAsync(std::move(scope), std::move(lifetime));
    });
}

void FeaturesManager::Dispose() {
    _discarded.Reset();
    _replaced.Reset();
    for (auto& loaded : _loaded) {
        loaded.Saving.Reset();
        loaded.AuxiliarySaving.Reset();
    }
}

Task<> FeaturesManager::RestoreAsync(Ref<IFeatureConfiguration> configuration, CancellationToken token) {
    // A failure becomes a value here, so one broken configuration doesn't make the WhenAll in
    // InitializeAsync fail for the others.
    const auto restored = co_await Settled(_store->RestoreAsync(configuration, token));
    // Checked before the result, so that a cancelled start isn't reported as a failed load.
    token.ThrowIfCancelled();
    if (!restored.IsCompleted()) {
        ErrorHandler::Report(Errors::FeatureConfig::Storage::ConfigLoadFailedError,
                             "Failed to load feature configuration '" + configuration->Key() + "'", restored.Error());
    }
}

void FeaturesManager::Load(const Ref<IFeatureState>& state) {
    const auto key = state->Key();
    // The entry must exist before the subscriptions, because the save handler keeps a reference to
    // it.
    auto& loaded = _loaded.emplace_back(state, state->StorageKey());
    try {
        if (!TryRead(loaded)) {
            // After unreadable data the state begins empty, while IsUnreadable stays set so that
            // Save keeps a copy of the old data.
            state->Restore(nullptr);
        }
        ReadAuxiliary(*state);
    } catch (...) {
        // Nobody knows what the state holds now, so it is neither saved nor loaded again.
        const auto error = std::current_exception();
        ErrorHandler::Report(Errors::FeatureConfig::Storage::StateLoadFailedError,
                             "Failed to load feature state '" + key + "'", error);
        _analytics->ReportLoadFailed(key, ErrorTypeOf(error), Describe(error));
        // The entry was added last, so this removes the right one, and OnDiscarded and OnReplaced
        // won't find the state.
        _loaded.pop_back();
        return;
    }
    loaded.Saving = state->OnSaveTriggered().Subscribe(
        this, [&loaded](FeaturesManager* self, const std::string& eventId) { self->Save(loaded, eventId); });
    loaded.AuxiliarySaving = state->OnAuxiliarySaveTriggered().Subscribe(
        this, [](FeaturesManager* self, const std::string& auxiliaryKey, const std::string& json) {
            self->_storage->SetJson(IFeatureState::StorageKeyOf(auxiliaryKey), json);
        });
}

// Returns false for data that can't be read: that is reported, and the state stays as it was.
bool FeaturesManager::TryRead(Loaded& loaded) const {
    try {
        const auto saved = _storage->TryGetJson(loaded.StorageKey);
        loaded.State->Restore(saved ? Json::Parse(*saved) : nullptr);
        // A later good read, for instance after a replaced partition, also ends the need to keep a
        // copy.
        loaded.IsUnreadable = false;
    } catch (...) {
        const auto error = std::current_exception();
        const auto key = loaded.State->Key();
        ErrorHandler::Report(Errors::FeatureConfig::Storage::StateLoadFailedError,
                             "Failed to read feature data '" + key + "'", error);
        _analytics->ReportLoadFailed(key, ErrorTypeOf(error), Describe(error));
        loaded.IsUnreadable = true;
    }
    return !loaded.IsUnreadable;
}

void FeaturesManager::ReadAuxiliary(IFeatureState& state) const {
    const auto key = state.AuxiliaryKey();
    // An empty key means that the state has no auxiliary record.
    const auto saved = key.empty() ? std::nullopt : _storage->TryGetJson(IFeatureState::StorageKeyOf(key));
    if (!saved) {
        return;
    }
    try {
        state.RestoreAuxiliary(Json::Parse(*saved));
    } catch (...) {
        // The record only has what the server sent, and sends again.
        ErrorHandler::Report(Errors::FeatureConfig::Storage::StateLoadFailedError,
                             "Failed to read feature data '" + key + "'", std::current_exception());
        state.RestoreAuxiliary(nullptr);
    }
}

void FeaturesManager::Save(Loaded& loaded, const std::string& eventId) const {
    Log->Info("Feature state '" + loaded.State->Key() + "' changed; persisting to disk.");
    // The copy of the unreadable data and the new data share one transaction, so neither is stored
    // without the other.
    auto transaction = _storage->BeginTransaction();
    const auto partition = PartitionsConstants::GetPartition(loaded.StorageKey);
    if (PartitionsConstants::IsVersionedPartition(partition)) {
        _storage->SetTransactionOrigin(partition, eventId);
    }
    if (loaded.IsUnreadable) {
        // Kept beside the new data, because a later version of the game may know what to do with it.
        if (auto unreadable = _storage->TryGetJson(loaded.StorageKey)) {
            _storage->SetJson(loaded.StorageKey + ".unreadable", std::move(*unreadable));
        }
    }
    _storage->SetJson(loaded.StorageKey, loaded.State->Serialize());
    transaction.Commit();
    // Cleared only after the commit: if that throws, the next save makes the copy again. Once
    // cleared, later saves leave the copy alone, which would otherwise be overwritten with
    // readable data.
    loaded.IsUnreadable = false;
}

void FeaturesManager::Reload(Loaded& loaded) const {
    // If the new data can't be read, the state keeps what it had and no change is raised.
    if (TryRead(loaded)) {
        ReadAuxiliary(*loaded.State);
        loaded.State->RaiseChanged();
    }
}

void FeaturesManager::OnDiscarded(const std::vector<std::string>& keys) {
    for (auto& loaded : _loaded) {
        if (std::ranges::find(keys, loaded.StorageKey) != keys.end()) {
            RunReporting([&] { Reload(loaded); });
        }
    }
}

void FeaturesManager::OnReplaced(const std::string& partition) {
    for (auto& loaded : _loaded) {
        // Whole names are compared, so replacing "quests" reloads "quests/state" but nothing of
        // "quests_of_others".
        if (PartitionsConstants::GetPartition(loaded.StorageKey) == partition) {
            RunReporting([&] { Reload(loaded); });
        }
    }
}

}  // namespace Kavo::Core
