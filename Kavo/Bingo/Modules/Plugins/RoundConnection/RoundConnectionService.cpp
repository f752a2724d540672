/*
 * Keeps one state and one deadline for the round, fed by pauses, network changes, the ball buffer,
 * the timer and the results of syncs. Trouble of any kind leads to GoOffline, which either waits
 * for the server or gives the round up at once. A successful sync clears the deadline, and Lose
 * ends the round and asks for the exit. Nearly all handlers first check _isRunning, so a round
 * without a server, or one that is over, isn't affected.
 */
#include "Kavo/Bingo/Modules/Plugins/RoundConnection/RoundConnectionService.h"

namespace Kavo::Bingo::RoundConnection {

static const ClassLogger Log("RoundConnectionService");

void RoundConnectionService::Created() {
    Object::Created();
    using Self = RoundConnectionService;
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::RoundStartedEvent>(this, &Self::OnRoundStarted));
    // Subscribes before the round's timer does. So when the timer finds that the time ran out during a pause, this
    // service has already been resumed.
    _subscriptions.push_back(_pauses->Paused().Subscribe(this, &Self::OnPaused));
    _subscriptions.push_back(_pauses->Resumed().Subscribe(this, &Self::OnResumed));
    _subscriptions.push_back(_network->Changed().Subscribe(this, &Self::OnNetworkChanged));
    _subscriptions.push_back(_ballBuffer->Emptied().Subscribe(this, &Self::OnBallsEmptied));
    _subscriptions.push_back(_timer->Expired().Subscribe(this, &Self::OnTimeUp));
}

void RoundConnectionService::Dispose() {
    _subscriptions.clear();
    _watch.Cancel();
}

std::optional<float> RoundConnectionService::RemainingTimeoutSeconds() const {
    if (!_deadline) {
        return std::nullopt;
    }
    return std::max(0.f, static_cast<float>(ToSeconds(*_deadline - _clock->Elapsed())));
}

void RoundConnectionService::OnRoundStarted(const Room::RoundStartedEvent&) {
    _isTimeUp = false;
    // Only a round with data from the server is watched; for others the flag stays false and the
    // handlers return early.
    _isRunning = _serverRound->LastData().has_value();
    // A network that was missing before the start raises no change, so it has to be asked for
    // here.
    if (_isRunning && !_network->IsAvailable()) {
        GoOffline();
    }
}

void RoundConnectionService::OnPaused() {
    if (_isRunning) {
        _isPaused = true;
        // The time without the server counts from the start of the pause. If the round was offline
        // already, the earlier deadline stays. It is set before the state, so that listeners can
        // read the remaining time.
        EnsureDeadline();
        SetState(RoundConnectionState::Backgrounded);
    }
}

void RoundConnectionService::OnResumed(float) {
    // Network changes during the pause were ignored, so the network is checked now. If it is
    // there, the state stays Backgrounded until a sync has its result.
    if (_isRunning && std::exchange(_isPaused, false) && !_network->IsAvailable()) {
        GoOffline();
    }
}

void RoundConnectionService::OnNetworkChanged(bool isAvailable) {
    // A network that returns changes nothing here, because it doesn't prove that the server
    // answers.
    if (_isRunning && !_isPaused && !isAvailable) {
        GoOffline();
    }
}

void RoundConnectionService::OnBallsEmptied() {
    // While online or just back from a pause, an empty buffer is no loss yet: the next sync may
    // still succeed, and if it fails, GoOffline finds the buffer empty.
    if (_isRunning && _state == RoundConnectionState::Offline) {
        Lose("buffer empty");
    }
}

void RoundConnectionService::OnTimeUp() {
    _isTimeUp = true;
    // If the time ran out during a pause, the player leaves at once, and no ConnectionRoundEndPhase reports the end.
    if (_timer->OverdueSeconds() > 0) {
        ReportRoundOver();
    }
}

void RoundConnectionService::ReportSync(RoundSyncResult result) {
    // Results that arrive during a pause are dropped, good ones too; a sync after the pause
    // decides.
    if (!_isRunning || _isPaused) {
        return;
    }
    switch (result) {
        case RoundSyncResult::Succeeded:
            // Cleared before the state changes, so listeners find no remaining time, and the next
            // outage gets the full time again.
            _deadline.reset();
            _watch.Cancel();
            SetState(RoundConnectionState::Online);
            break;
        case RoundSyncResult::Failed:
            GoOffline();
            break;
        case RoundSyncResult::RoundExpired:
            // Once the time is up, this answer is no loss, because the server forgets rounds that are over.
            if (!_isTimeUp) {
                // Listeners hear that the round is forgotten before its state turns to Lost and
                // the exit is requested.
                RunReporting([this] { _roomEventBus->Publish(Room::RoundForgottenEvent{}); });
                Lose("round expired on server");
            }
            break;
    }
}

void RoundConnectionService::ReportRoundOver() {
    if (!_isRunning) {
        return;
    }
    // A round that is just back from a pause and has no answer yet gets the benefit of the doubt.
    // One that is offline or still paused is lost.
    if (_state == RoundConnectionState::Online || (_state == RoundConnectionState::Backgrounded && !_isPaused)) {
        _isRunning = false;
        _watch.Cancel();
    } else {
        Lose("round ended offline");
    }
}

void RoundConnectionService::GoOffline() {
    EnsureDeadline();
    if (_ballBuffer->IsEmpty()) {
        Lose("buffer empty");
    } else if (IsDeadlineReached()) {
        // After a pause of 40 seconds with a timeout of 30, a failure leads straight to Lost,
        // without Offline in between.
        Lose("timeout expired");
    } else {
        SetState(RoundConnectionState::Offline);
    }
}

void RoundConnectionService::Lose(const char* reason) {
    Log->Info(std::string("Round connection lost: ") + reason);
    // Cleared first, so that whatever the listeners of the new state report back finds no running
    // round and can't lose it twice.
    _isRunning = false;
    _watch.Cancel();
    SetState(RoundConnectionState::Lost);
    _exitService->RequestExit(Room::RoundExitReason::ConnectionLost);
}

void RoundConnectionService::SetState(RoundConnectionState state) {
    if (_state != state) {
        Log->Info(Text::Format("Round connection state: {0} -> {1}", Enums::Name(_state), Enums::Name(state)));
        // Set before the event, so that listeners who ask State() get the new one. An equal state
        // raises nothing, which keeps repeated failures quiet.
        _state = state;
        _stateChanged.Raise(state);
    }
}

void RoundConnectionService::EnsureDeadline() {
    // Only the first call of an outage has an effect. The timeout is read at that moment, so
    // changing it leaves a running deadline as it is.
    if (!_deadline) {
        _deadline = _clock->Elapsed() + Seconds(_config->DisconnectTimeout);
        _watch = CancellationSource();
        Forget(WatchDeadlineAsync(_watch.Token()), Log, _watch.Token());
    }
}

Task<> RoundConnectionService::WatchDeadlineAsync(CancellationToken token) {
    // The frame clock may run a little ahead of the device's clock, so the deadline is checked after the wait.
    while (!IsDeadlineReached()) {
        // The deadline must never be cleared without cancelling this token, since the loop reads
        // the remaining time unchecked. The minimum wait keeps it from spinning when almost
        // nothing is left.
        co_await Delay(std::max(*RemainingTimeoutSeconds(), 0.01f), token, Time::Unscaled);
    }
    // If the deadline passes while the state is Backgrounded, the round isn't lost yet: a
    // successful sync saves it, and a failed one loses it in GoOffline.
    if (_isRunning && _state == RoundConnectionState::Offline) {
        Lose("timeout expired");
    }
}

}  // namespace Kavo::Bingo::RoundConnection
