/*
 * Moves a client between stopped and connected as the host starts, stops, pauses, resumes or
 * disposes it. Such requests go to the runner, where they change what is wanted, in _started,
 * _isPaused and _activity, and then call Follow(). Follow() is the one place from which connecting
 * and disconnecting begin, and it goes on until the actual state, _isActive, fits the wish.
 * Created() has to be called once after construction to receive network and application events.
 */
#include "Libraries/Corbel.V6/Clients/ClientBase.h"

#include "Libraries/Corbel.V6/Utils/SuspendableClock.h"

namespace Corbel::V6 {

ClientBase::ClientBase(ClientParts parts)
    : _parts(std::move(parts)),
      _log(_parts.LoggerFactory->CreateTracked<ClientBase>()),
      _startClock(Make<SuspendableClock>(_parts.Clock)) {
    _parts.Observer->SetState(ClientState::Stopped);
}

// Kept out of the constructor, because an event can lead as far as Connect(), for which the object
// must be completely built.
void ClientBase::Created() {
    if (_parts.Alerts) {
        _parts.Alerts->HandleEvent("Disconnected");
    }
    _subscriptions.push_back(
        _parts.Network->NetworkAvailableChanged().Subscribe(this, &ClientBase::SetNetworkAvailable));
    _subscriptions.push_back(_parts.Application->ApplicationPause().Subscribe(this, &ClientBase::Pause));
    _subscriptions.push_back(_parts.Application->ApplicationResume().Subscribe(this, &ClientBase::Resume));
}

void ClientBase::ThrowIfDisposed() const {
    if (_isDisposing) {
        throw DisposedError("Object disposed or being disposed");
    }
}

Task<> ClientBase::Start(CancellationToken token) {
    return Run([self = Self(this), token] { return self->RunStart(token); });
}

Task<> ClientBase::Stop() {
    return Run([self = Self(this)] { return self->RunStop(); });
}

// The background flag changes at once on the calling thread, so the start limit stops counting
// immediately. _isPaused changes later, on the runner and after PauseDelay.
void ClientBase::Pause() {
    _isInBackground = true;
    SetPaused(true);
}

void ClientBase::Resume() {
    _isInBackground = false;
    SetPaused(false);
}

void ClientBase::SetPaused(bool isPaused) {
    UpdateTimeLimit();
    if (_isDisposing) {
        return;
    }
    Forget(_parts.Runner->Run([self = Self(this), isPaused] { return self->RunPause(isPaused); }));
}

Task<> ClientBase::RunPause(bool isPaused) {
    // Ends the wait of an earlier pause and leaves a fresh source for this call. With a PauseDelay
    // of 5 seconds, a Resume() after 3 seconds cancels the wait, and the connection is never
    // dropped.
    std::exchange(_pausing, CancellationSource()).Cancel();
    if (isPaused && _parts.PauseDelay > TimeSpan::zero()) {
        auto pausing = _pausing.Token();
        co_await _parts.Delays->Delay(_parts.PauseDelay, pausing);
        // The app may have come back between the end of the delay and this.
        pausing.ThrowIfCancelled();
    }
    _isPaused = isPaused;
    if (isPaused) {
        _activity.Cancel();
    }
    co_await Follow();
}

void ClientBase::SetNetworkAvailable(bool isAvailable) {
    if (isAvailable) {
        _network->Activate();
    } else {
        _network->Deactivate();
    }
    UpdateTimeLimit();
    if (_parts.Alerts) {
        _parts.Alerts->HandleEvent(isAvailable ? "NetworkEnabled" : "NetworkDisabled");
    }
}

// The start limit counts only while the app is in the foreground and the network is there. Either
// one missing stops the clock, and both must be back before it runs again.
void ClientBase::UpdateTimeLimit() {
    if (_isInBackground || !_network->Active()) {
        _startClock->Pause();
    } else {
        _startClock->Resume();
    }
}

Task<> ClientBase::RunStart(CancellationToken token) {
    token.ThrowIfCancelled();
    auto isFirst = !_started;
    // Later callers share the first one's completion source, so they wait for the same start and
    // don't begin another.
    if (isFirst) {
        _started = std::make_shared<CompletionSource<>>();
    } else {
        _log->Warn("Try to start already starting stream");
    }
    // The start may fail at once, and the client may then be stopped, which clears _started.
    auto started = _started;
    if (isFirst) {
        _parts.Observer->OnStart();
        // Not awaited: connecting may take longer than this caller is willing to wait, and the
        // wait below must be able to end first.
        Forget(Follow());
    }
    auto outcome = co_await Settled(AwaitStart(started, token));
    // The start may have succeeded just as the limit ran out or the caller cancelled. Success wins
    // then.
    if (started->Task().Status() == TaskStatus::Completed) {
        co_return;
    }
    // Only the caller that began the start may end it; when another one gives up, just its own
    // wait ends. The comparison with _started rules out that a stop, and perhaps a new start, came
    // in between.
    if (isFirst && !started->IsFinished() && started == _started) {
        // The time limit is over, or the caller has cancelled. A later start begins anew.
        _started = nullptr;
        if (outcome.IsFailed()) {
            _parts.Observer->OnStartFailed(outcome.Error());
        }
        EndActivity();
        co_await Follow();
        // Comes after Follow(), so that others waiting for this start are told only when the
        // disconnect is done.
        started->TryFail(outcome.Error());
    }
    outcome.Rethrow();
}

Task<> ClientBase::AwaitStart(Ref<CompletionSource<>> started, CancellationToken token) {
    // Zero or less means no limit.
    if (_parts.MaxStartTime <= TimeSpan::zero()) {
        co_await Attached(started->Task(), std::move(token));
        co_return;
    }
    auto limit = Make<SuspendableTimeoutExecutor>(_parts.Delays, _startClock);
    auto outcome = co_await Settled(
        limit->Execute([started](CancellationToken limited) { return Attached(started->Task(), std::move(limited)); },
                       _parts.MaxStartTime, std::move(token)));
    // A failure while the start is still open can only come from the limit. A failure of the start
    // itself, or a cancellation, is passed on unchanged.
    if (outcome.IsFailed() && !started->IsFinished()) {
        throw MaxStartTimeExceededException(_parts.Name, _parts.MaxStartTime);
    }
    outcome.Rethrow();
}

Task<> ClientBase::RunStop() {
    OnStop();
    auto started = std::exchange(_started, nullptr);
    // Only a stop asks for a graceful disconnect; a pause leaves the flag false. It must be set
    // before Follow(), which uses it up.
    _isGraceful = _isActive;
    // Cancelled before Follow() is called, because a connect in progress holds the turn, and
    // Follow() would otherwise wait until it ends by itself.
    EndActivity();
    if (started) {
        started->TryCancel();
    }
    co_await Follow();
}

void ClientBase::EndActivity() {
    _activity.Cancel();
    if (!_isActive) {
        // A start that was waiting for the end of a pause has left the state at Connecting.
        _parts.Observer->SetState(ClientState::Stopped);
    }
}

Task<> ClientBase::Follow() {
    // Lets one caller at a time change the connection. The loop looks at the wishes anew after
    // each step, since they may change during an await: a stop followed quickly by a start
    // disconnects and then connects within one call.
    auto turn = co_await _following.Enter();
    while (true) {
        if (_isActive && _activity.IsCancelled()) {
            co_await FollowDisconnect();
        } else if (!_isActive && IsWanted()) {
            co_await FollowConnect();
        } else {
            co_return;
        }
    }
}

Task<> ClientBase::FollowConnect() {
    // Set before the attempt, so a failed connect counts as active too and is cleaned up by
    // Disconnect() once the activity is cancelled.
    _isActive = true;
    _activity = CancellationSource();
    // Copies, because a stop or a new start may replace the members while Connect() is awaited.
    auto started = _started;
    auto activity = _activity.Token();
    if (_parts.Alerts) {
        _parts.Alerts->Resume();
    }
    OnWanted(true);
    _parts.Observer->SetState(ClientState::Connecting);
    auto outcome = co_await Settled(Connect(activity));
    // The result no longer matters. Follow() sees the cancelled activity next and disconnects.
    if (activity.IsCancelled()) {
        co_return;
    }
    if (outcome.IsCompleted()) {
        _parts.Observer->SetState(ClientState::Connected);
        started->TryComplete();
        co_return;
    }
    // A start that is finished already means that this connect follows a pause. Nobody waits for
    // it, so the error shows only in the log and the state.
    if (started->IsFinished()) {
        _log->Error("Unexpected error during client resuming", outcome.Error());
        _parts.Observer->SetState(ClientState::Interrupted);
    } else {
        _log->Error("Exception on start", outcome.Error());
        _parts.Observer->OnStartFailed(outcome.Error());
        started->TryFail(outcome.Error());
    }
}

Task<> ClientBase::FollowDisconnect() {
    _parts.Observer->SetState(ClientState::Stopping);
    OnWanted(false);
    auto outcome = co_await Settled(Disconnect(std::exchange(_isGraceful, false)));
    // Cleared even if Disconnect() failed; otherwise Follow() would try to disconnect forever.
    _isActive = false;
    if (outcome.IsCompleted()) {
        _parts.Observer->SetState(ClientState::Stopped);
    } else {
        _log->Error("Unexpected error during client stop", outcome.Error());
    }
    if (_parts.Alerts) {
        _parts.Alerts->Pause();
    }
}

Task<> ClientBase::DisposeAsync() {
    // The first caller does the work, and later ones wait for _disposed. The subscriptions go
    // first, so that no new events arrive during disposal.
    if (!_isDisposing.exchange(true)) {
        _subscriptions.clear();
        (void)co_await Settled(_parts.Runner->Run([self = Self(this)] { return self->RunDispose(); }));
        // Called on another thread, because Stop() doesn't wait for the runner's thread when it is called on it.
        co_await Workers::Run([runner = _parts.Runner] { runner->Stop(); });
        _disposed.TryComplete();
    }
    co_await _disposed.Task();
}

Task<> ClientBase::RunDispose() {
    OnDispose();
    _pausing.Cancel();
    if (auto started = std::exchange(_started, nullptr)) {
        started->TryCancel();
    }
    _activity.Cancel();
    _parts.Disposing->Cancel();
    co_await Follow();
    _parts.Observer->SetState(ClientState::Stopping);
    // Runs after Follow() has returned, when no connect or disconnect is under way. A failure is
    // kept until the alerts are disposed, so that it can't prevent that.
    auto outcome = co_await Settled(End());
    if (_parts.Alerts) {
        co_await _parts.Alerts->DisposeAsync();
    }
    if (!outcome.IsCompleted()) {
        _log->Error("Unexpected error during client dispose", outcome.Error());
    } else {
        _parts.Observer->SetState(ClientState::Stopped);
    }
}

}  // namespace Corbel::V6
