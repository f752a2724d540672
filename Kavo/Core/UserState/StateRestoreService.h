#pragma once

#include "Kavo/Core/FeatureManager/IFeaturesManager.h"
#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Kavo/Core/Storage/IDatabase.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Core/UserState/IUserStateSync.h"

namespace Kavo::Core {

// Gives the server ten seconds to bring back the state of a player who is known here and has none: his device has lost
// it, or he has brought another account. If that takes longer he begins without it. Whenever the server's copy comes,
// it still takes the place of what he has begun. All others start at once.
class IStateRestoreService {
public:
    virtual ~IStateRestoreService() = default;
    // Call this before anybody looks at the state.
    virtual Task<> RestoreAsync(CancellationToken token) = 0;
    // Call this before the first screen: what is restored needs the features that it belongs to. Waits at most for the
    // rest of the ten seconds.
    virtual Task<> WaitForConfigsAsync(CancellationToken token) = 0;
};

class StateRestoreService final : public Object, public IStateRestoreService, public IInitializable {
public:
    StateRestoreService(Ref<IKeyValueStorage> storage, Ref<IDatabase> database, Ref<IUserStateSync> sync,
                        Ref<ILoginStateProvider> login, Lazy<IFeaturesManager> features)
        : _storage(std::move(storage)),
          _database(std::move(database)),
          _sync(std::move(sync)),
          _login(std::move(login)),
          _features(std::move(features)) {}

    // Runs before the login, which makes every player known.
    void Initialize() override;
    Task<> RestoreAsync(CancellationToken token) override;
    Task<> WaitForConfigsAsync(CancellationToken token) override;
    void Dispose() override { _budget.reset(); }

private:
    Task<> SyncAsync(CancellationToken token);

    const Ref<IKeyValueStorage> _storage;
    const Ref<IDatabase> _database;
    const Ref<IUserStateSync> _sync;
    const Ref<ILoginStateProvider> _login;
    const Lazy<IFeaturesManager> _features;
    bool _isPlayerKnown = false;
    std::optional<CancellationSource> _budget;
};

}  // namespace Kavo::Core
