#pragma once

#include "Base/AsyncLock.h"
#include "Base/TaskRunner.h"
#include "Libraries/ClientLibraries.Common/IApplicationStateMonitor.h"
#include "Libraries/ClientLibraries.Common/INetworkStateMonitor.h"
#include "Libraries/Corbel.V6/Alerting/AlertEngine.h"
#include "Libraries/Corbel.V6/Clients/ClientObserver.h"
#include "Libraries/Corbel.V6/Utils/SpanText.h"

namespace Corbel::V6 {

// The client didn't connect within its time limit. Pauses and times without a network don't count.
class MaxStartTimeExceededException : public Exception {
public:
    MaxStartTimeExceededException(const std::string& clientName, TimeSpan limit)
        : Exception(clientName + " Start() method exceeded '" + SpanText(limit) + "' max start time") {}
    const char* TypeName() const noexcept override { return "MaxStartTimeExceededException"; }
};

// The parts that every client is made of.
struct ClientParts {
    std::string Name;
    Ref<ICorbelLoggerFactory> LoggerFactory;
    Ref<IClock> Clock;
    Ref<IDelays> Delays;
    Ref<TaskRunner> Runner;  // belongs to this client, which stops it when it is disposed
    Ref<ClientObserver> Observer;
    Ref<IAlertEngine> Alerts;  // null without alerts
    Ref<ClientLibraries::Common::INetworkStateMonitor> Network;
    Ref<ClientLibraries::Common::IApplicationStateMonitor> Application;
    TimeSpan MaxStartTime = TimeSpan::zero();  // zero for no limit
    // The client stays connected during a shorter pause.
    TimeSpan PauseDelay = TimeSpan::zero();
    // Cancelled when the client is disposed, to end what still waits.
    Ref<CancellationSource> Disposing = std::make_shared<CancellationSource>();
};

// Keeps a client connected from Start() to Stop(), except while the app is paused. Any thread may call it. Only
// DisposeAsync() has to be called on the thread that raises the app's events, because it unsubscribes from them. The
// client does all its work on its task runner, one step after the other; a call cancels an earlier step that it makes
// pointless.
class ClientBase : public Object {
public:
    // Ends when the client is connected, however often the app is paused meanwhile. Further calls before the next stop
    // get the outcome of the first one.
    Task<> Start(CancellationToken token);
    // Disconnects gracefully. Failures are only logged.
    Task<> Stop();
    // Ends the client for good, and its thread with it.
    Task<> DisposeAsync();

    ClientState State() const { return _parts.Observer->State(); }

    void Pause();
    void Resume();
    void SetNetworkAvailable(bool isAvailable);

    void Created() override;

protected:
    explicit ClientBase(ClientParts parts);

    const ClientParts& Parts() const { return _parts; }
    // Open while the network is available. New connections wait for it.
    const Ref<AsyncCondition>& Network() const { return _network; }
    bool IsNetworkAvailable() const { return _network->Active(); }
    void ThrowIfDisposed() const;
    template <class TFunction>
    auto Run(TFunction function) {
        ThrowIfDisposed();
        return _parts.Runner->Run(std::move(function));
    }
    // What Start() and Stop() do, for callers that are on the runner already.
    Task<> RunStart(CancellationToken token);
    Task<> RunStop();

private:
    // Connect(), Disconnect() and End() are called on the runner, one after the other. After a failed Connect(),
    // Disconnect() comes before the next Connect().
    virtual Task<> Connect(CancellationToken token) = 0;
    virtual Task<> Disconnect(bool graceful) = 0;
    virtual Task<> End() = 0;
    // Called at each stop before Disconnect(), and also if the client isn't connected.
    virtual void OnStop() {}
    // Called when the client is disposed, before Disconnect().
    virtual void OnDispose() {}
    // Called with true before Connect(), and with false before Disconnect().
    virtual void OnWanted(bool isWanted) { (void)isWanted; }

    bool IsWanted() const { return _started && !_isPaused && !_isDisposing; }
    Task<> AwaitStart(Ref<CompletionSource<>> started, CancellationToken token);
    Task<> RunDispose();
    void SetPaused(bool isPaused);
    Task<> RunPause(bool isPaused);
    void UpdateTimeLimit();
    // Cancels the connection, or the attempt to make one, so that Follow() disconnects. Called after a stop or a failed
    // start.
    void EndActivity();
    // Connects or disconnects until the client is in the state that the calls so far ask for.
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

    // The fields below are only used on the runner.
    AsyncLock _following;
    Ref<CompletionSource<>> _started;  // the outcome of the start; null after a stop
    bool _isPaused = false;
    CancellationSource _pausing;  // cancels a pause that has not begun yet
    bool _isGraceful = false;
    bool _isActive = false;        // true from Connect() to the end of Disconnect()
    CancellationSource _activity;  // cancelled when the client has to disconnect
};

}  // namespace Corbel::V6
