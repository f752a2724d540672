/*
 * Decides at the start whether the player waits for the server's copy of his state. Initialize
 * notes whether he is known, RestoreAsync waits for the login and a sync if his state is missing,
 * and WaitForConfigsAsync spends the rest of the time on the features. Both waits share one
 * budget, which begins in RestoreAsync, so the calls have to come in this order.
 */
#include "Kavo/Core/UserState/StateRestoreService.h"

#include "Engine/Preferences.h"
#include "Kavo/Core/Storage/RestoreMarker.h"
#include "Kavo/Core/Utility/AppStorage.h"

namespace Kavo::Core {

static const ClassLogger Log("StateRestoreService");

static constexpr TimeSpan Budget = std::chrono::seconds(10);

void StateRestoreService::Initialize() {
    _isPlayerKnown = Preferences::Current().Has(AppStorage::InstallationTokenKey);
}

Task<> StateRestoreService::RestoreAsync(CancellationToken token) {
    // The store loads at its first use, and then decides about the marker.
    (void)_storage->GetPartitions();
    const auto isPending = RestoreMarker::IsPending(*_database);
    if (!_isPlayerKnown) {
        if (isPending) {
            // A full disk is only reported, as it must not keep a new player waiting.
            RunReporting([this] { RestoreMarker::Complete(*_database); });
        }
        co_return;
    }
    // No marker, but a restore in this session, means that the sync was quicker than this call.
    // Then the budget is only started for WaitForConfigsAsync.
    if (!isPending && !_sync->HasRestoredInSession()) {
        co_return;
    }
    _budget.emplace().CancelAfter(Budget, Time::Real);
    if (!isPending) {
        co_return;
    }
    // Copied, because Dispose may reset the budget during the wait.
    const auto budget = _budget->Token();
    // Settled keeps the outcome as a value. So the caller's cancellation, which is checked first,
    // the spent budget and a real error can be told apart.
    const auto restored = co_await Settled(SyncAsync(CancellationSource(token, budget).Token()));
    token.ThrowIfCancelled();
    if (restored.IsCancelled() && budget.IsCancelled()) {
        Log->Info("State restore did not finish within its time budget, the player continues with an empty state");
        co_return;
    }
    restored.Rethrow();
}

// A failed login ends this without an error and without a sync.
Task<> StateRestoreService::SyncAsync(CancellationToken token) {
    const auto login = co_await _login->WaitForLoginAsync(token);
    if (login.IsSuccessful()) {
        co_await _sync->SyncAsync(token);
    }
}

Task<> StateRestoreService::WaitForConfigsAsync(CancellationToken token) {
    if (_budget && _sync->HasRestoredInSession()) {
        co_await Quietly(_features->WaitForFirstSyncAsync(CancellationSource(token, _budget->Token()).Token()));
    }
}

}  // namespace Kavo::Core
