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
    // Hears of each restart once, however many reads and writes have failed. May be empty.
    Ref<IReconnectOnExceptionObserver> Observer;
    // Before a restart that a failure calls for; not before that of a start.
    TimeSpan DelayBeforeRestart = TimeSpan::zero();
};

// What ResilientStream does whatever its items are. For one thread, as that of a TaskRunner.
class ResilientStreamBase : public Object {
protected:
    // Pending while there is no connection; then what the start or restart came to.
    using Connection = Ref<CompletionSource<>>;

    ResilientStreamBase(Ref<const CorbelLogger> log, Ref<IDelays> delays, ResilienceSettings settings);

    Task<> StartOnce(CancellationToken token);
    Task<> StopAll(bool graceful);
    Task<> DisposeOnce();

    // The connection that a read or write begins with; null while there is none.
    Connection Current() const;
    Task<> UntilConnected(CancellationToken token) const;
    // After a failed read or write: ends when it is worth another try, or gives what all of them fail with from now on.
    // The first one who fails on a connection restarts it, for all.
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
    AsyncLock _turn;               // of starts and stops
    CancellationSource _starting;  // a stop cancels the starts before it
    CancellationSource _running;   // from a start to the next stop
    Connection _connection = std::make_shared<CompletionSource<>>();
    Task<> _restart;
    int _starts = 0;          // that have succeeded
    std::exception_ptr _end;  // the first start's failure, or the disposal
    Task<> _disposal;
};

}  // namespace Corbel::V6
