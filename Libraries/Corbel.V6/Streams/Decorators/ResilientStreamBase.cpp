/*
 * Carries reads and writes over lost connections by restarting the stream below when a call fails.
 * The shared state is _connection, a source that settles once: pending without a connection, then
 * completed or failed, and replaced before the next attempt. Connect() settles it for a start, and
 * Recover() replaces it after a failure and has Restart() settle the new one. Starts, stops and
 * the disposal take _turn; a restart runs without it, so Disconnect() ends it by cancelling
 * _running.
 */
#include "Libraries/Corbel.V6/Streams/Decorators/ResilientStreamBase.h"

#include "Libraries/Corbel.V6/Connection/ConnectionExceptions.h"
#include "Libraries/Corbel.V6/Utils/StoppedException.h"

namespace Corbel::V6 {

// Turns a stop or a cancellation that comes from the stream below into a lost connection, because none of the callers
// has asked for it. If it counted as a stop, they would wait for a start that never comes.
static std::exception_ptr AsFailure(const std::exception_ptr& error) {
    if (!IsCancellation(error) && !As<StoppedException>(error)) {
        return error;
    }
    return std::make_exception_ptr(CorbelConnectionException("Connection has been lost", error));
}

ResilientStreamBase::ResilientStreamBase(Ref<const CorbelLogger> log, Ref<IDelays> delays, ResilienceSettings settings)
    : _log(std::move(log)), _delays(std::move(delays)), _settings(std::move(settings)) {
    _running.Cancel();
}

void ResilientStreamBase::ThrowIfDisposed() const {
    if (_disposal) {
        throw DisposedError("Object disposed or being disposed");
    }
}

Task<> ResilientStreamBase::StartOnce(CancellationToken token) {
    ThrowIfDisposed();
    // Tells a start that was overtaken from one too many. Two starts called together on a stopped
    // stream both note 0; the first makes it 1, and the second then sees 1 and returns. A third,
    // called later, notes 1, finds no change and throws in Connect().
    auto starts = _starts;
    auto notStopped = _starting.Token();
    CancellationSource starting(token, notStopped);
    std::exception_ptr error;
    try {
        auto turn = co_await _turn.Enter(starting.Token());
        if (IsRunning() && starts != _starts) {
            _log->Debug("Start underlying stream has been skipped because of other start completed.");
        } else {
            co_await Connect(starting.Token());
        }
        co_return;
    } catch (...) {
        error = std::current_exception();
    }
    if (!token.IsCancelled() && notStopped.IsCancelled()) {
        _log->Debug("Start has been stopped");
        co_return;
    }
    _log->Debug("Start failed", error);
    std::rethrow_exception(error);
}

Task<> ResilientStreamBase::Connect(CancellationToken token) {
    token.ThrowIfCancelled();
    if (IsRunning()) {
        throw InvalidOperationError("You are trying to start already running stream");
    }
    if (_end) {
        std::rethrow_exception(_end);
    }
    auto connection = _connection;
    auto outcome = co_await Settled(_starts ? RestartInner(token) : StartInner(token));
    if (outcome.IsCompleted()) {
        _starts++;
        _running = CancellationSource();
        connection->TryComplete();
        co_return;
    }
    // A cancelled start doesn't count as a failed one: _connection stays pending and _end unset,
    // so a later start can still succeed, even if this was the first.
    if (token.IsCancelled()) {
        outcome.Rethrow();
    }
    auto failure = AsFailure(outcome.Error());
    if (_starts) {
        // Callers that already wait get the failure; later ones wait for the next start.
        _connection = std::make_shared<CompletionSource<>>();
    } else {
        // After a failed first start this stream can't be used. Its owner has to make a new one.
        _end = failure;
    }
    connection->TryFail(failure);
    std::rethrow_exception(failure);
}

Task<> ResilientStreamBase::StopAll(bool graceful) {
    ThrowIfDisposed();
    _log->Debug("Stop");
    // Swapped before the wait for the turn, so that a start holding it is ended instead of waited
    // out, and starts called from now on get the new source.
    std::exchange(_starting, CancellationSource()).Cancel();
    auto turn = co_await _turn.Enter();
    co_await Disconnect(graceful);
    _log->Debug("Stop underlying stream completed");
}

Task<> ResilientStreamBase::Disconnect(bool graceful) {
    // From here on, reads and writes that fail wait for the next start.
    if (_connection->IsFinished() && !_end) {
        // A connection that is still pending is kept, because callers may already wait on it.
        _connection = std::make_shared<CompletionSource<>>();
    }
    // Ends a restart under way and then waits for it, so that RestartInner() and StopInner() don't
    // overlap.
    _running.Cancel();
    if (_restart) {
        co_await _restart;
    }
    co_await StopInner(graceful);
}

Task<> ResilientStreamBase::DisposeOnce() {
    return RunOnce(_disposal, [this] { return End(); });
}

Task<> ResilientStreamBase::End() {
    auto connection = _connection;
    if (!_end) {
        _end = std::make_exception_ptr(StoppedException("Stream has been disposed"));
        // Callers that wait on a pending connection must get the error, so that one is failed. A
        // finished one can't change its outcome any more and is replaced.
        if (connection->IsFinished()) {
            _connection = std::make_shared<CompletionSource<>>();
        }
        _connection->TryFail(_end);
    }
    std::exchange(_starting, CancellationSource()).Cancel();
    auto turn = co_await _turn.Enter();
    (void)co_await Settled(Disconnect(false));
    co_await DisposeInner();
}

ResilientStreamBase::Connection ResilientStreamBase::Current() const {
    return _connection->Task().Status() == TaskStatus::Completed ? _connection : nullptr;
}

Task<> ResilientStreamBase::UntilConnected(CancellationToken token) const {
    return Attached(_connection->Task(), std::move(token));
}

Task<std::exception_ptr> ResilientStreamBase::Recover(Connection failed, std::exception_ptr error,
                                                      CancellationToken token) {
    token.ThrowIfCancelled();
    // Say a read and a write both began on connection A. The write fails first, puts B in its
    // place and starts the restart; the read then comes with A, which isn't B, and just waits.
    if (failed && failed == _connection) {
        auto failure = AsFailure(error);
        if (_settings.IsRecoverable && !_settings.IsRecoverable(failure)) {
            _log->Debug("Not recoverable exception received", failure);
            std::rethrow_exception(failure);
        }
        // Restart() picks up _connection as the one to settle, so the new one has to be there
        // first.
        _connection = std::make_shared<CompletionSource<>>();
        _restart = Restart(failure, _running.Token());
    }
    auto outcome = co_await Settled(UntilConnected(token));
    if (!outcome.IsCompleted()) {
        token.ThrowIfCancelled();
    }
    co_return outcome.Error();
}

Task<> ResilientStreamBase::Restart(std::exception_ptr cause, CancellationToken token) {
    auto connection = _connection;
    _log->Debug("Connection has been interrupted. Wait for restart", cause);
    if (_settings.Observer) {
        RunReporting([&] { _settings.Observer->ConnectionInterrupted(cause); });
    }
    auto outcome = co_await Settled(RestartAfterDelay(token));
    // Comes before the look at the outcome, because a stop wins even over a restart that has just
    // succeeded. The connection then stays pending for the next start.
    if (token.IsCancelled()) {
        _log->Debug("Restart has been stopped");
        co_return;
    }
    if (!outcome.IsCompleted()) {
        _log->Debug("Restart has been failed", outcome.Error());
        // The stream still counts as running after this, so a start throws until a stop has
        // replaced the failed connection.
        connection->TryFail(AsFailure(outcome.Error()));
        co_return;
    }
    _log->Debug("Restart completed");
    if (_settings.Observer) {
        RunReporting([&] { _settings.Observer->ConnectionRecovered(); });
    }
    // Checked again, because the observer may have stopped the stream.
    if (!token.IsCancelled()) {
        connection->TryComplete();
    }
}

Task<> ResilientStreamBase::RestartAfterDelay(CancellationToken token) {
    co_await _delays->Delay(_settings.DelayBeforeRestart, token);
    token.ThrowIfCancelled();
    co_await RestartInner(std::move(token));
}

}  // namespace Corbel::V6
