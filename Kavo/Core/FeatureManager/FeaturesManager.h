/*
 * Declares the manager that ties feature configurations and states to their storage and to the
 * sync with the server. InitializeAsync fills _loaded and starts the sync, and Dispose cuts the
 * subscriptions again. In between, the private methods work on single entries of _loaded, either
 * writing a state out or reading it back in.
 */
#pragma once

#include "Kavo/Core/FeatureManager/FeatureLifetimeTracker.h"
#include "Kavo/Core/FeatureManager/FeatureSync.h"
#include "Kavo/Core/FeatureManager/IFeaturesManager.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"

namespace Kavo::Core {

class FeaturesManager final : public Object, public IFeaturesManager {
public:
    FeaturesManager(std::vector<Ref<IFeatureConfiguration>> configurations, std::vector<Ref<IFeatureState>> states,
                    Ref<FeatureConfigurationStore> store, Ref<IKeyValueStorage> storage,
                    Ref<FeatureLifetimeTracker> lifetimes, Ref<FeatureSync> sync, Ref<IFeatureSyncScheduler> scheduler,
                    Ref<IFeatureStateTechAnalyticsReporter> analytics)
        : _configurations(std::move(configurations)),
          _states(std::move(states)),
          _store(std::move(store)),
          _storage(std::move(storage)),
          _lifetimes(std::move(lifetimes)),
          _sync(std::move(sync)),
          _scheduler(std::move(scheduler)),
          _analytics(std::move(analytics)) {}

    Task<> InitializeAsync(CancellationToken token) override;
    Task<> WaitForFirstSyncAsync(CancellationToken token) override {
        // The wait is the sync's own task, so it doesn't depend on how far InitializeAsync has
        // come.
        return _sync->WaitForFirstAsync(std::move(token));
    }
    void Dispose() override;

private:
    // A loaded state with its subscriptions. The handler in Saving refers to this very entry, so
    // the entry must stay at its address.
    struct Loaded {
        Ref<IFeatureState> State;
        std::string StorageKey;
        // Whether the stored data couldn't be read, so that the state has other data.
        bool IsUnreadable = false;
        Subscription Saving;
        Subscription AuxiliarySaving;
    };

    Task<> RestoreAsync(Ref<IFeatureConfiguration> configuration, CancellationToken token);
    void Load(const Ref<IFeatureState>& state);
    bool TryRead(Loaded& loaded) const;
    void ReadAuxiliary(IFeatureState& state) const;
    // Const only for the manager: this and TryRead change IsUnreadable in the entry they are
    // given.
    void Save(Loaded& loaded, const std::string& eventId) const;
    void Reload(Loaded& loaded) const;
    void OnDiscarded(const std::vector<std::string>& keys);
    void OnReplaced(const std::string& partition);

    const std::vector<Ref<IFeatureConfiguration>> _configurations;
    const std::vector<Ref<IFeatureState>> _states;
    const Ref<FeatureConfigurationStore> _store;
    const Ref<IKeyValueStorage> _storage;
    const Ref<FeatureLifetimeTracker> _lifetimes;
    const Ref<FeatureSync> _sync;
    const Ref<IFeatureSyncScheduler> _scheduler;
    const Ref<IFeatureStateTechAnalyticsReporter> _analytics;
    // A deque, because adding at the end leaves references to its other elements valid. A vector
    // could move the entries when it grows.
    std::deque<Loaded> _loaded;
    // Declared after _loaded, so both subscriptions are destroyed while the entries their handlers
    // walk still exist.
    Subscription _discarded;
    Subscription _replaced;
};

}  // namespace Kavo::Core
