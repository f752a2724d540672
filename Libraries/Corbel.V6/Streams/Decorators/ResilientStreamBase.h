#pragma once

#include "Base/AsyncLock.h"
#include "Base/Clock.h"
#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"
#include "Libraries/Corbel.V6/Streams/Decorators/IReconnectOnExceptionObserver.h"
#include "Libraries/Corbel.V6/Utils/IDisposableAsync.h"

namespace Corbel::V6 {

struct ResilienceSettings {
    // Without one, every failure is worth a restart.
    RecoverableExceptionPredicate IsRecoverable;
    // Is told once about each restart, however many reads and writes have failed. May be null.
    Ref<IReconnectOnExceptionObserver> Observer;
    // The pause before a restart that follows a failure. A start has no such pause.
    TimeSpan DelayBeforeRestart = TimeSpan::zero();
};

// The part of ResilientStream that doesn't depend on the type of the items. Must be used on one thread, such as that of
// a TaskRunner.
class ResilientStreamBase : public Object {
protected:
    // Pending while there is no connection; then the outcome of the start or restart.
    using Connection = Ref<CompletionSource<>>;

    ResilientStreamBase(Ref<const CorbelLogger> log, Ref<IDelays> delays, ResilienceSettings settings);

    Task<> StartOnce(CancellationToken token);
    Task<> StopAll(bool graceful);
    Task<> DisposeOnce();

    // The connection that a read or write begins with; null while there is none.
    Connection Current() const;
    Task<> UntilConnected(CancellationToken token) const;
    // Called after a failed read or write. Returns null once there is a connection for another attempt, or the error if
    // there will be none. Throws if the failure is not recoverable. The first call for a failed connection restarts it
    // for all callers.
    Task<std::exception_ptr> Recover(Connection failed, std::exception_ptr error, CancellationToken token);
    void ThrowIfDisposed() const;

private:
    virtual Task<> StartInner(CancellationToken token) = 0;
    virtual Task<> RestartInner(CancellationToken token) = 0;
    virtual Task<> StopInner(bool graceful) = 0;
    virtual Task<> DisposeInner() = 0;

    Task<> Connect(CancellationToken token);
    Task<> Restart(std::exception_ptr cause, CancellationToken token);
    Task<> RestartAfterDelay(CancellationToken token);
    Task<> Disconnect(bool graceful);
    Task<> End();
    bool IsRunning() const { return !_running.IsCancelled(); }

    const Ref<const CorbelLogger> _log;
    const Ref<IDelays> _delays;
    const ResilienceSettings _settings;
    AsyncLock _turn;               // starts and stops take turns
    CancellationSource _starting;  // a stop cancels the starts before it
    CancellationSource _running;   // not cancelled from a start to the next stop
    Connection _connection = std::make_shared<CompletionSource<>>();
    Task<> _restart;
    int _starts = 0;          // the number of successful starts
    std::exception_ptr _end;  // the first start's failure, or the disposal
    Task<> _disposal;
};

}  // namespace Corbel::V6
