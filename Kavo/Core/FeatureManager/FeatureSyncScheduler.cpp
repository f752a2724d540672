/*
 * Lets several triggers share one running sync. They mark what is pending and call EnsureRunning,
 * and RunAsync takes everything pending at once, repeating until nothing is left; what arrives
 * during a sync thus goes into the next. The flags and pending sets have no lock, so calls must
 * come from the thread on which the coroutines resume.
 */
#include "Kavo/Core/FeatureManager/FeatureSyncScheduler.h"

#include "Kavo/Core/FeatureManager/FeatureConfigurationEntry.h"

namespace Kavo::Core {

using namespace std::chrono_literals;

static const ClassLogger Log("FeatureSyncScheduler");

// Counted from the beginning of a sync, not from its end.
static constexpr TimeSpan FreshFor = 60s;
static constexpr TimeSpan Period = 300s;
static constexpr double SecondsToCollect = 1;

void FeatureSyncScheduler::Start(FeatureSyncJob sync) {
    _sync = std::move(sync);
    _roomChanged = _room->RoomChanged().Subscribe(this, &FeatureSyncScheduler::SyncAll);
    _resumed = _application->ApplicationResume().Subscribe(this, &FeatureSyncScheduler::SyncAllUnlessFresh);
    _loginStateChanged = _login->StateChanged().Subscribe(
        this, [](FeatureSyncScheduler* self, LoginState, LoginState state) { self->OnLoginStateChanged(state); });
    // The login may have failed before the subscription, so its present state is looked at once by
    // hand.
    OnLoginStateChanged(_login->State());
    SyncAll();
    Forget(SyncPeriodicallyAsync(_lifetime.Token()), Log, _lifetime.Token());
}

void FeatureSyncScheduler::Dispose() {
    _roomChanged.Reset();
    _resumed.Reset();
    _loginStateChanged.Reset();
    // RunAsync checks for cancellation before it calls the job, so this must precede clearing it.
    _lifetime.Cancel();
    // The job holds the features, some of which hold this scheduler.
    _sync = nullptr;
}

bool FeatureSyncScheduler::IsFresh(const std::string& featureKey) const {
    const auto last = _lastByFeature.find(featureKey);
    return BeganWithin(_lastFull, FreshFor) || (last != _lastByFeature.end() && BeganWithin(last->second, FreshFor));
}

void FeatureSyncScheduler::RequestRefresh(const std::string& featureKey, RefreshMode mode) {
    // Enforce overrules freshness, but not the need for a started scheduler and a key.
    if (CanRequest() && !featureKey.empty() && (mode == RefreshMode::Enforce || !IsFresh(featureKey))) {
        _pendingKeys.insert(featureKey);
        Forget(CollectRequestsAsync(_lifetime.Token()));
    }
}

void FeatureSyncScheduler::RequestRefresh(const std::string& featureKey, const std::string& eventId, RefreshMode mode) {
    const auto last = _lastByEvent.find(FeatureEntryHash::Create(featureKey, eventId));
    const auto isFresh = IsFresh(featureKey) || (last != _lastByEvent.end() && BeganWithin(last->second, FreshFor));
    // A pending request for the whole feature already includes the event.
    if (CanRequest() && !featureKey.empty() && !eventId.empty() && !_pendingKeys.contains(featureKey) &&
        (mode == RefreshMode::Enforce || !isFresh)) {
        _pendingEventIds[featureKey].insert(eventId);
        Forget(CollectRequestsAsync(_lifetime.Token()));
    }
}

void FeatureSyncScheduler::OnLoginStateChanged(LoginState state) {
    if (state == LoginState::Failed) {
        // The flag is cleared by the first login that succeeds, so another one brings no further
        // sync.
        _hasLoginFailed = true;
    } else if (state == LoginState::LoggedIn && std::exchange(_hasLoginFailed, false)) {
        SyncAll();
    }
}

void FeatureSyncScheduler::SyncAll() {
    _isFullPending = true;
    EnsureRunning();
}

void FeatureSyncScheduler::SyncAllUnlessFresh() {
    // A running sync may have begun before the app was left, so another one is queued behind it.
    if (_isRunning || !BeganWithin(_lastFull, FreshFor)) {
        SyncAll();
    }
}

Task<> FeatureSyncScheduler::CollectRequestsAsync(CancellationToken token) {
    // The first request starts the wait and later ones just add to the pending sets: requests at 0
    // and 0.4 seconds leave together at 1.
    if (!std::exchange(_isCollecting, true)) {
        co_await Delay(SecondsToCollect, std::move(token));
        _isCollecting = false;
        EnsureRunning();
    }
}

Task<> FeatureSyncScheduler::SyncPeriodicallyAsync(CancellationToken token) {
    while (!token.IsCancelled()) {
        // If the last full sync began at 100 and it is 250 now, 150 seconds remain. An overdue
        // sync gives a negative value, which becomes 0 below.
        const auto next = _isRunning || !_lastFull ? Period : *_lastFull + Period - _clock->Elapsed();
        co_await Delay(std::max(0.0, ToSeconds(next)), token);
        // Another trigger may have synced everything during the wait; then the loop only works out
        // a new wait.
        if (!_isRunning && !BeganWithin(_lastFull, Period)) {
            SyncAll();
        }
    }
}

void FeatureSyncScheduler::EnsureRunning() {
    if (!_isRunning && HasPending() && !_lifetime.IsCancelled()) {
        Forget(RunAsync(_lifetime.Token()), Log, _lifetime.Token());
    }
}

Task<> FeatureSyncScheduler::RunAsync(CancellationToken token) {
    // Set before the first suspension, so that EnsureRunning can't start a second loop.
    _isRunning = true;
    // The server's answer depends on the room, which a game that starts reads only after its features.
    while (_room->CurrentRoomNumber() < 1) {
        co_await NextFrame(token);
    }
    while (HasPending() && !token.IsCancelled()) {
        const auto sync = co_await Settled(_sync(TakePending(), token));
        if (!sync.IsCompleted() && !token.IsCancelled()) {
            Log->Warn("Feature sync failed", sync.Error());
        }
    }
    _isRunning = false;
}

FeatureSyncScope FeatureSyncScheduler::TakePending() {
    // The times are noted when the work is taken, so a failed sync counts as fresh, too.
    const auto now = _clock->Elapsed();
    auto keys = std::exchange(_pendingKeys, {});
    auto eventIds = std::exchange(_pendingEventIds, {});
    // A full sync covers all other requests, which are dropped with it.
    if (std::exchange(_isFullPending, false)) {
        _lastFull = now;
        _lastByFeature.clear();
        _lastByEvent.clear();
        return {};
    }
    if (keys.empty()) {
        for (const auto& [featureKey, ids] : eventIds) {
            for (const auto& eventId : ids) {
                _lastByEvent[FeatureEntryHash::Create(featureKey, eventId)] = now;
            }
        }
        return {.EventIds = std::move(eventIds)};
    }
    // A scope has either features or events. With "b" and event "1" of "a" pending, both features
    // are synced whole.
    for (const auto& [featureKey, ids] : eventIds) {
        keys.insert(featureKey);
    }
    for (const auto& featureKey : keys) {
        _lastByFeature[featureKey] = now;
    }
    return {.FeatureKeys = std::move(keys)};
}

}  // namespace Kavo::Core
