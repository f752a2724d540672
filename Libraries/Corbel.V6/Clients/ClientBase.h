#pragma once

#include "Base/AsyncLock.h"
#include "Base/TaskRunner.h"
#include "Libraries/ClientLibraries.Common/IApplicationStateMonitor.h"
#include "Libraries/ClientLibraries.Common/INetworkStateMonitor.h"
#include "Libraries/Corbel.V6/Alerting/AlertEngine.h"
#include "Libraries/Corbel.V6/Clients/ClientObserver.h"
#include "Libraries/Corbel.V6/Utils/SpanText.h"

namespace Corbel::V6 {

// It would not connect within the time that its host gives it, pauses and the network's absence not counted.
class MaxStartTimeExceededException : public Exception {
public:
    MaxStartTimeExceededException(const std::string& clientName, TimeSpan limit)
        : Exception(clientName + " Start() method exceeded '" + SpanText(limit) + "' max start time") {}
    const char* TypeName() const noexcept override { return "MaxStartTimeExceededException"; }
};

// What a client consists of, beside what it does itself.
struct ClientParts {
    std::string Name;
    Ref<ICorbelLoggerFactory> LoggerFactory;
    Ref<IClock> Clock;
    Ref<IDelays> Delays;
    Ref<TaskRunner> Runner;  // the client's own; it ends with it
    Ref<ClientObserver> Observer;
    Ref<IAlertEngine> Alerts;  // empty without alerts
    Ref<ClientLibraries::Common::INetworkStateMonitor> Network;
    Ref<ClientLibraries::Common::IApplicationStateMonitor> Application;
    TimeSpan MaxStartTime = TimeSpan::zero();  // zero for no limit
    // A pause that is shorter changes nothing.
    TimeSpan PauseDelay = TimeSpan::zero();
    // Cancelled when the client ends for good, and nothing needs to wait any more.
    Ref<CancellationSource> Disposing = std::make_shared<CancellationSource>();
};

// When a client is connected: from Start to Stop, except while the app is paused. Any thread may call it, but for its
// disposal, which takes leave of its host's events. All that it does happens on its task runner, one step after the
// other; a call that makes an earlier step pointless cancels it.
class ClientBase : public Object {
public:
    // Ends when the client is connected, however often the app is paused meanwhile. Whoever calls again before the next
    // stop gets what the first call comes to.
    Task<> Start(CancellationToken token);
    // Gracefully. What fails is logged.
    Task<> Stop();
    // For good. The thread is gone afterwards.
    Task<> DisposeAsync();

    ClientState State() const { return _parts.Observer->State(); }

    void Pause();
    void Resume();
    void SetNetworkAvailable(bool isAvailable);

    void Created() override;

protected:
    explicit ClientBase(ClientParts parts);

    const ClientParts& Parts() const { return _parts; }
    // New connections wait for it.
    const Ref<AsyncCondition>& Network() const { return _network; }
    bool IsNetworkAvailable() const { return _network->Active(); }
    void ThrowIfDisposed() const;
    template <class TFunction>
    auto Run(TFunction function) {
        ThrowIfDisposed();
        return _parts.Runner->Run(std::move(function));
    }
    // On the runner: as Start() and Stop().
    Task<> RunStart(CancellationToken token);
    Task<> RunStop();

private:
    // On the runner, one after the other. A connect that fails is not repeated before a disconnect.
    virtual Task<> Connect(CancellationToken token) = 0;
    virtual Task<> Disconnect(bool graceful) = 0;
    virtual Task<> End() = 0;
    // Before the disconnect of a stop, and also if the client is paused.
    virtual void OnStop() {}
    // Before the disconnect of the disposal.
    virtual void OnDispose() {}
    // Whether the client is to be connected.
    virtual void OnWanted(bool isWanted) { (void)isWanted; }

    bool IsWanted() const { return _started && !_isPaused && !_isDisposing; }
    Task<> AwaitStart(Ref<CompletionSource<>> started, CancellationToken token);
    Task<> RunDispose();
    void SetPaused(bool isPaused);
    Task<> RunPause(bool isPaused);
    void UpdateTimeLimit();
    // When a start is taken back.
    void EndActivity();
    // Does what the calls so far want.
    Task<> Follow();
    Task<> FollowConnect();
    Task<> FollowDisconnect();

    const ClientParts _parts;
    const Ref<const CorbelLogger> _log;
    const Ref<SuspendableClock> _startClock;
    const Ref<AsyncCondition> _network = std::make_shared<AsyncCondition>(true);
    std::atomic<bool> _isInBackground = false;
    std::atomic<bool> _isDisposing = false;
    CompletionSource<> _disposed;
    std::vector<Subscription> _subscriptions;

    // On the runner only.
    AsyncLock _following;
    Ref<CompletionSource<>> _started;  // from a start to the next stop
    bool _isPaused = false;
    CancellationSource _pausing;  // a pause that has not begun yet
    bool _isGraceful = false;
    bool _isActive = false;        // from a connect to its disconnect
    CancellationSource _activity;  // cancelled when that is to end
};

}  // namespace Corbel::V6
