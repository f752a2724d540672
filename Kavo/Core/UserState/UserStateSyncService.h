#pragma once

#include "Kavo/Core/ApplicationState/IAsyncApplicationStateMonitor.h"
#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Kavo/Core/Storage/IDatabase.h"
#include "Kavo/Core/UserState/IUserStateSync.h"
#include "Kavo/Core/UserState/UserStateApiClient.h"
#include "Kavo/Core/UserState/UserStateSyncProcessor.h"

namespace Kavo::Core {

// Syncs after logins, when the app comes and goes, and some seconds after changes: one run at a time, of as many
// requests as it takes. One that fails is repeated, ever more seldom. The first request of a new installation restores
// the store.
class UserStateSyncService final : public Object, public IUserStateSync, public IInitializable {
public:
    UserStateSyncService(const Ref<IKeyValueStorage>& storage, Ref<IDatabase> database,
                         Lazy<IUserStateApiClient> client, Ref<ILoginStateProvider> login,
                         Ref<IAsyncApplicationStateMonitor> application)
        : _storage(storage),
          _database(std::move(database)),
          _client(std::move(client)),
          _login(std::move(login)),
          _application(std::move(application)),
          _processor(storage) {}

    void Initialize() override;
    void Dispose() override;

    bool HasRestoredInSession() const override { return _hasRestored; }
    Task<> SyncAsync(CancellationToken token) override;
    bool HasReachedServer() const override { return _hasReachedServer; }
    Task<bool> TrySyncPartitionAsync(std::string partition, CancellationToken token) override;

private:
    void RequestSync();
    void OnChanged(const std::vector<std::string>& keys);
    Task<> SyncWhenQuietAsync(CancellationToken token);
    Task<> RepeatLaterAsync(CancellationToken token);
    Task<> RunAsync(CancellationToken token);
    // False without a login.
    Task<bool> ExchangeAsync(CancellationToken token);
    void Apply(const UserState::SyncResponse& response, bool isRestore);
    Task<> UntilNobodyWritesAsync(CancellationToken token) const;

    const Ref<IKeyValueStorage> _storage;
    const Ref<IDatabase> _database;
    const Lazy<IUserStateApiClient> _client;
    const Ref<ILoginStateProvider> _login;
    const Ref<IAsyncApplicationStateMonitor> _application;
    UserStateSyncProcessor _processor;
    CancellationSource _lifetime;
    std::vector<Subscription> _subscriptions;

    Task<> _run;
    CancellationSource _repeat;
    double _secondsToRepeat = 0;
    bool _isRunning = false;
    bool _isRequestSent = false;
    bool _isRepeatRequested = false;
    bool _isWaitingForQuiet = false;
    bool _hasNewChange = false;
    bool _hasRestored = false;
    bool _hasReachedServer = false;
};

}  // namespace Kavo::Core
