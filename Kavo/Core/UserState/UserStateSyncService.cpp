/*
 * Keeps the server's copy up to date with one run of exchanges at a time. A change in the store, a
 * pause, a resume and a login all lead to SyncAsync, which starts RunAsync or joins the run under
 * way; changes first wait for a quiet moment. RunAsync repeats ExchangeAsync while an answer or a
 * late caller asks for it, and plans a later attempt after a failure. The flags between these
 * methods have no lock, so all calls have to come from one thread.
 */
#include "Kavo/Core/UserState/UserStateSyncService.h"

#include "Kavo/Core/Storage/RestoreMarker.h"
#include "Kavo/Core/Storage/SyncedVersions.h"

namespace Kavo::Core {

static const ClassLogger Log("UserStateSyncService");

static constexpr double QuietSeconds = 5;
// Six waits of five seconds: after half a minute the changes are sent, even if they never pause.
static constexpr int MaxWaits = 6;
// The first wait after a failure. Each further failure doubles it, up to the longest one.
static constexpr double FirstRepeatSeconds = 10;
static constexpr double LongestRepeatSeconds = 600;

void UserStateSyncService::Initialize() {
    _subscriptions.push_back(_storage->Changed().Subscribe(this, &UserStateSyncService::OnChanged));
    _subscriptions.push_back(_application->ApplicationResume().Subscribe(this, &UserStateSyncService::RequestSync));
    // Hands back the task, unlike the other handlers, so that the pause can wait for the sync.
    _subscriptions.push_back(_application->ApplicationPauseAsync().Subscribe(
        this, [](UserStateSyncService* self) { return self->SyncAsync(self->_lifetime.Token()); }));
    _subscriptions.push_back(_login->LoggedIn().Subscribe(
        this, [](UserStateSyncService* self, const LoginStatus&) { self->RequestSync(); }));
    // A login from before the subscription would otherwise go unnoticed.
    if (_login->IsLoggedIn()) {
        RequestSync();
    }
}

void UserStateSyncService::Dispose() {
    _subscriptions.clear();
    _lifetime.Cancel();
}

void UserStateSyncService::RequestSync() {
    Forget(SyncAsync(_lifetime.Token()), Log, _lifetime.Token());
}

// The run depends on the service's lifetime, not on the token of the caller who happened to start
// it. Callers who come before the request is built just join, as their changes still get into it;
// later ones ask for another round.
Task<> UserStateSyncService::SyncAsync(CancellationToken token) {
    if (!std::exchange(_isRunning, true)) {
        _run = RunAsync(_lifetime.Token());
    } else if (_isRequestSent) {
        // The request on its way may lack the caller's changes.
        _isRepeatRequested = true;
    }
    return Attached(_run, std::move(token));
}

// The target is fixed before the sync, so changes made during it don't count. A number alone is
// not enough: with a target of 7, a server's copy at 9 could look like success, though it has
// taken the place of what was to be sent. Hence the watch for a replacement.
Task<bool> UserStateSyncService::TrySyncPartitionAsync(std::string partition, CancellationToken token) {
    const auto target = _storage->GetVersion(partition).SeqNum;
    const auto isReplaced = std::make_shared<bool>(false);
    const auto replaced = _storage->Replaced().Subscribe(
        [isReplaced, partition](const std::string& name) { *isReplaced |= name == partition; });
    const auto isSynced = co_await Quietly(SyncAsync(std::move(token)));
    co_return isSynced && !*isReplaced && _storage->GetConfirmedVersion(partition).SeqNum >= target;
}

void UserStateSyncService::OnChanged(const std::vector<std::string>& keys) {
    const auto isUnconfirmed = [this](const std::string& key) {
        return _processor.IsUnconfirmed(std::string(PartitionsConstants::GetPartition(key)));
    };
    // Keys of partitions with nothing to commit start no sync.
    if (std::ranges::any_of(keys, isUnconfirmed)) {
        _hasNewChange = true;
        if (!_isWaitingForQuiet) {
            Forget(SyncWhenQuietAsync(_lifetime.Token()), Log, _lifetime.Token());
        }
    }
}

Task<> UserStateSyncService::SyncWhenQuietAsync(CancellationToken token) {
    _isWaitingForQuiet = true;
    // Each round clears the flag and waits; a change during the wait sets it again and earns
    // another round. A single change is sent after 5 seconds, a steady stream of them after 30.
    for (int waits = 0; waits < MaxWaits && std::exchange(_hasNewChange, false); waits++) {
        co_await Delay(QuietSeconds, token);
    }
    _isWaitingForQuiet = false;
    RequestSync();
}

Task<> UserStateSyncService::RepeatLaterAsync(CancellationToken token) {
    // A success sets this to 0, which the lower bound lifts to 10. Then come 20, 40, 80, 160 and
    // 320, and the next, 640, is cut to 600.
    _secondsToRepeat = std::clamp(2 * _secondsToRepeat, FirstRepeatSeconds, LongestRepeatSeconds);
    if (co_await Quietly(Delay(_secondsToRepeat, std::move(token)))) {
        RequestSync();
    }
}

Task<> UserStateSyncService::RunAsync(CancellationToken token) {
    // This run makes a planned repeat needless, so its wait is cancelled. The new source follows
    // the token of the run, so that disposal ends a later repeat too.
    std::exchange(_repeat, CancellationSource(token)).Cancel();
    _processor.BeginRun();
    bool hasFailed = false;
    do {
        _isRequestSent = false;
        _isRepeatRequested = false;
        // An error must not leave the loop, or _isRunning would stay set and no later sync could
        // start.
        auto exchange = co_await Settled(ExchangeAsync(token));
        // Without a login the exchange completes with false. That is no failure and plans no
        // repeat, as the next login requests a sync anyway.
        _hasReachedServer = exchange.IsCompleted() && exchange.Value();
        hasFailed = !exchange.IsCompleted() && !token.IsCancelled();
        if (hasFailed) {
            ErrorHandler::Report(Errors::Infrastructure::UserStateSync::SyncFailedWarning, "User state sync failed",
                                 exchange.Error());
        }
    } while (_isRepeatRequested && !token.IsCancelled());
    // An answer may leave out what the server was asked to take, and then nobody else would send it again.
    hasFailed |= _hasReachedServer && !_isWaitingForQuiet && _processor.HasUnconfirmed();
    // Reset before the waiting callers go on, because they may sync again at once.
    _isRunning = false;
    _isRequestSent = false;
    if (hasFailed) {
        Forget(RepeatLaterAsync(_repeat.Token()), Log, _repeat.Token());
    } else if (_hasReachedServer) {
        _secondsToRepeat = 0;
    }
    token.ThrowIfCancelled();
}

// Returns false if the login failed, and true once the answer is applied. Other failures are
// thrown and handled in RunAsync.
Task<bool> UserStateSyncService::ExchangeAsync(CancellationToken token) {
    const auto login = co_await _login->WaitForLoginAsync(token);
    if (!login.IsSuccessful()) {
        co_return false;
    }
    co_await UntilNobodyWritesAsync(token);
    // The store loads at its first use, and then decides about the marker.
    (void)_storage->GetPartitions();
    const auto isRestore = RestoreMarker::IsPending(*_database);
    auto request = isRestore ? _processor.BuildRestoreRequest() : _processor.BuildRequest();
    // Nothing is awaited between building the request and this line, so no change can fall between
    // them unnoticed.
    _isRequestSent = true;
    const auto response = co_await _client->SyncStateAsync(std::move(request), token);
    // A transaction may have begun while the request was on its way.
    co_await UntilNobodyWritesAsync(token);
    Apply(response, isRestore);
    co_return true;
}

void UserStateSyncService::Apply(const UserState::SyncResponse& response, bool isRestore) {
    // For a new player, the start may have completed the marker meanwhile. Then this is an answer like any other.
    if (isRestore && RestoreMarker::IsPending(*_database)) {
        // The marker is completed only after the answer is in the store. If Restore throws, the
        // marker stays and the next exchange asks for everything again.
        _processor.Restore(response);
        RestoreMarker::Complete(*_database);
        _hasRestored = true;
    } else if (_processor.Apply(response)) {
        _isRepeatRequested = true;
    }
    // A restore request commits nothing, so what the device has beyond the server's copy needs
    // another round.
    if (isRestore && _processor.HasUnconfirmed()) {
        _isRepeatRequested = true;
    }
    SyncedVersions::Remember(*_storage);
}

// A partition can't be replaced inside a transaction.
Task<> UserStateSyncService::UntilNobodyWritesAsync(CancellationToken token) const {
    return WaitUntil([storage = _storage] { return !storage->IsInTransaction(); }, std::move(token));
}

}  // namespace Kavo::Core
