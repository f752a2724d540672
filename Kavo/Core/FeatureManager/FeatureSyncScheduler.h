#pragma once

#include "Kavo/Core/ApplicationState/IAsyncApplicationStateMonitor.h"
#include "Kavo/Core/FeatureManager/IFeatureRefreshRequester.h"
#include "Kavo/Core/FeatureManager/IFeatureRoomProgressProvider.h"
#include "Kavo/Core/Login/ILoginStateProvider.h"

namespace Kavo::Core {

// Event ids by the key of their feature.
using FeatureEvents = OrderedMap<std::string, OrderedSet<std::string>>;

// What a sync is about: some features, some events, or everything.
struct FeatureSyncScope {
    std::optional<OrderedSet<std::string>> FeatureKeys;
    std::optional<FeatureEvents> EventIds;

    bool IsFull() const { return !FeatureKeys && !EventIds; }
};

using FeatureSyncJob = std::function<Task<>(FeatureSyncScope scope, CancellationToken token)>;

class IFeatureSyncScheduler {
public:
    virtual ~IFeatureSyncScheduler() = default;
    // The first sync begins as soon as the player's room is known, and is a full one.
    virtual void Start(FeatureSyncJob sync) = 0;
};

// Decides when the features are synced with the server, one sync at a time: everything every five minutes, when the
// player's room changes, when the app comes back and when a login succeeds at last; between that, what features ask
// for.
class FeatureSyncScheduler final : public Object, public IFeatureSyncScheduler, public IFeatureRefreshRequester {
public:
    FeatureSyncScheduler(Ref<IClock> clock, Ref<IFeatureRoomProgressProvider> room,
                         Ref<IAsyncApplicationStateMonitor> application, Ref<ILoginStateProvider> login)
        : _clock(std::move(clock)),
          _room(std::move(room)),
          _application(std::move(application)),
          _login(std::move(login)) {}

    void Start(FeatureSyncJob sync) override;
    void Dispose() override;
    void RequestRefresh(const std::string& featureKey, RefreshMode mode) override;
    void RequestRefresh(const std::string& featureKey, const std::string& eventId, RefreshMode mode) override;

private:
    // When a sync last began, by a clock that nobody can set back.
    using StartTime = std::optional<TimeSpan>;
    bool BeganWithin(const StartTime& start, TimeSpan window) const {
        return start && _clock->Elapsed() - *start < window;
    }
    bool IsFresh(const std::string& featureKey) const;
    bool CanRequest() const { return _sync && !_lifetime.IsCancelled(); }
    bool HasPending() const { return _isFullPending || !_pendingKeys.empty() || !_pendingEventIds.empty(); }

    void OnLoginStateChanged(LoginState state);
    void SyncAll();
    void SyncAllUnlessFresh();
    Task<> CollectRequestsAsync(CancellationToken token);
    Task<> SyncPeriodicallyAsync(CancellationToken token);
    void EnsureRunning();
    Task<> RunAsync(CancellationToken token);
    FeatureSyncScope TakePending();

    const Ref<IClock> _clock;
    const Ref<IFeatureRoomProgressProvider> _room;
    const Ref<IAsyncApplicationStateMonitor> _application;
    const Ref<ILoginStateProvider> _login;
    FeatureSyncJob _sync;
    CancellationSource _lifetime;
    Subscription _roomChanged;
    Subscription _resumed;
    Subscription _loginStateChanged;

    bool _isRunning = false;
    bool _isCollecting = false;
    bool _isFullPending = false;
    // Set by a failed login: no sync since then has brought anything.
    bool _hasLoginFailed = false;
    OrderedSet<std::string> _pendingKeys;
    FeatureEvents _pendingEventIds;
    StartTime _lastFull;
    std::map<std::string, StartTime> _lastByFeature;
    std::map<std::string, StartTime> _lastByEvent;
};

}  // namespace Kavo::Core
