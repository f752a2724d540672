/*
 * Keeps a cursor of the last ball called and the highest winner place while a round runs, and
 * sends it to the server after every Config::SyncBallCount balls. An emptied ball buffer, a
 * resumed app and a network that is back ask for a sync at once. These ways all lead to
 * StartSync(), which lets one SyncAsync() loop run at a time; the loop repeats SendAsync() until
 * it no longer fails. Results go to the reporter, while the state of the connection decides
 * whether winners are frozen and whether syncing stops.
 */
#include "Kavo/Bingo/Modules/Plugins/RoundConnection/RoundSyncService.h"

namespace Kavo::Bingo::RoundConnection {

static const ClassLogger Log("RoundSyncService");
using Config = RoundConnectionConfig;

void RoundSyncService::Created() {
    Object::Created();
    using Self = RoundSyncService;
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::RoundStartedEvent>(this, &Self::OnRoundStarted));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::RoundEndedEvent>(this, &Self::OnRoundEnded));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::BallCalledEvent>(this, &Self::OnBallCalled));
    _subscriptions.push_back(_pauses->Paused().Subscribe(this, &Self::OnPaused));
    _subscriptions.push_back(_pauses->Resumed().Subscribe(this, &Self::OnResumed));
    _subscriptions.push_back(_network->Changed().Subscribe(this, &Self::OnNetworkChanged));
    _subscriptions.push_back(_connection->StateChanged().Subscribe(this, &Self::OnStateChanged));
    _subscriptions.push_back(_ballBuffer->Emptied().Subscribe(this, &Self::StartSync));
    _subscriptions.push_back(_winners->WinnerAssigned().Subscribe(this, &Self::OnWinnerAssigned));
}

void RoundSyncService::Dispose() {
    // The subscriptions go first, so that no event can start a sync after Stop().
    _subscriptions.clear();
    Stop();
}

void RoundSyncService::Stop() {
    // _running is emptied before the cancellation, so code that runs because of it already finds
    // IsRunning() false. A second call does nothing.
    if (auto running = std::exchange(_running, std::nullopt)) {
        running->Cancel();
    }
}

void RoundSyncService::OnRoundStarted(const Room::RoundStartedEvent&) {
    if (_serverRound->LastData()) {
        _running.emplace();
        // The place of the last round must go, since OnWinnerAssigned() only ever raises it.
        _cursor = {};
        _ballsSinceSync = 0;
        _ballBuffer->Extend(Config::BufferBallCount);
        _ballBuffer->SetCatchUpInterval(Config::CatchUpBallInterval);
    }
}

void RoundSyncService::OnBallCalled(const Room::BallCalledEvent& event) {
    if (!IsRunning()) {
        return;
    }
    // The cursor moves on even during a pause, but the count below doesn't, because && skips the
    // increment.
    _cursor.LastBallIndex = event.BallIndex;
    if (!_isPaused && ++_ballsSinceSync >= Config::SyncBallCount) {
        StartSync();
    }
}

void RoundSyncService::OnPaused() {
    _isPaused = true;
    _retryWait.Cancel();
}

void RoundSyncService::OnResumed(float) {
    // This comes first because SyncNow() and the loop both check it. The old request is then taken
    // out of _request before it is cancelled, as SendAsync() stores a new one there when it asks
    // again.
    _isPaused = false;
    // A request from before the pause has timed out meanwhile, which says nothing about the server.
    std::exchange(_request, CancellationSource()).Cancel();
    SyncNow();
}

void RoundSyncService::OnNetworkChanged(bool isAvailable) {
    if (isAvailable) {
        SyncNow();
    }
}

void RoundSyncService::OnStateChanged(RoundConnectionState state) {
    if (state == RoundConnectionState::Online) {
        _winners->Unfreeze();
        return;
    }
    _winners->Freeze();
    if (state == RoundConnectionState::Lost) {
        Stop();
    }
}

void RoundSyncService::OnWinnerAssigned(const Social::PlayerDataModel&, int place, bool) {
    // A lower place that comes later changes nothing: after 3, a 2 leaves 3.
    _cursor.LastWinnerPlace = std::max<std::int64_t>(_cursor.LastWinnerPlace, place);
}

void RoundSyncService::SyncNow() {
    if (IsRunning() && !_isPaused) {
        // If the loop is waiting, this makes it ask again now, and StartSync() does nothing
        // because _isSyncing is set. Without a loop, StartSync() begins one.
        _retryWait.Cancel();
        StartSync();
    }
}

void RoundSyncService::StartSync() {
    // While a sync is under way, no other one starts. The balls are counted on, so if enough were called meanwhile, the
    // next one starts a sync.
    if (IsRunning() && !_isPaused && !_isSyncing) {
        _ballsSinceSync = 0;
        Forget(SyncAsync(_running->Token()), Log, _running->Token());
    }
}

Task<> RoundSyncService::SyncAsync(CancellationToken token) {
    _isSyncing = true;
    // Clears the flag however the coroutine ends, even by an exception; otherwise StartSync()
    // would refuse from then on.
    const Subscription end([this] { _isSyncing = false; });
    // An empty result isn't equal to Failed, so the end of the round leaves the loop just as
    // Succeeded and RoundExpired do.
    while (co_await SendAsync(token) == RoundSyncResult::Failed && !_isPaused && !token.IsCancelled()) {
        _retryWait = CancellationSource(token);
        // The wait is cut short by a pause, and by SyncNow() when the server may be there again.
        co_await Quietly(Delay(Config::OfflineRetryInterval, _retryWait.Token(), Time::Unscaled));
        if (_isPaused || token.IsCancelled()) {
            break;
        }
    }
}

Task<std::optional<RoundSyncResult>> RoundSyncService::SendAsync(CancellationToken token) {
    auto options = RequestOptions::FailFast();
    options.AttemptTimeout = options.TotalTimeout = Seconds(Config::SyncTimeout);
    // Balls called during the request change _cursor, but Judge() has to report what was sent.
    const auto cursor = _cursor;
    _request = CancellationSource(token);
    const auto request = _request.Token();
    const auto answer = co_await Settled(
        _client->SyncRoundAsync(_roundDataService->RoundData()->RoundId, {.Cursor = cursor}, request, options));
    // Must come before the next check: the end of the round cancels the request too, which would
    // then be sent again.
    if (token.IsCancelled()) {
        co_return std::nullopt;
    }
    // Here OnResumed() has cancelled the request. It is repeated with the present cursor, and
    // nothing is reported for the broken attempt.
    if (request.IsCancelled() && !answer.IsCompleted()) {
        co_return co_await SendAsync(std::move(token));
    }
    const auto result = answer.IsCompleted() ? RoundSyncResult::Succeeded : Judge(answer.Error(), cursor);
    Log->Info("Round sync: " + Enums::Name(result));
    _reporter->ReportSync(result);
    if (result == RoundSyncResult::Succeeded && !_isPaused) {
        _ballBuffer->Extend(Config::BufferBallCount);
    }
    co_return result;
}

RoundSyncResult RoundSyncService::Judge(const std::exception_ptr& error,
                                        const Round::SyncCursorDataModel& cursor) const {
    const auto* refusal = As<ApiException>(error);
    if (refusal && refusal->StatusCode == 404) {
        return RoundSyncResult::RoundExpired;
    }
    // The server has answered, even if the answer can't be read.
    if (As<JsonError>(error)) {
        return RoundSyncResult::Succeeded;
    }
    // Only the first failure of an outage is reported.
    if (_connection->State() != RoundConnectionState::Offline) {
        const auto* exception = As<Exception>(error);
        ErrorHandler::Report(
            Errors::Bingo::Connection::SyncFailedWarning,
            Text::Format("Round sync failed: {0}{1}, ball={2} winner={3}", exception ? exception->TypeName() : "?",
                         refusal ? Text::Format(" {0} {1}", refusal->StatusCode, refusal->ErrorCode) : "",
                         cursor.LastBallIndex, cursor.LastWinnerPlace));
    }
    return RoundSyncResult::Failed;
}

}  // namespace Kavo::Bingo::RoundConnection
