#pragma once

#include "Kavo/Bingo/Modules/Basis/BallCaller/IBallService.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundExitService.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundReports.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/IApplicationPauseTracker.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/IRoundTimerService.h"
#include "Kavo/Core/Network/INetworkAvailability.h"

namespace Kavo::Bingo::RoundConnection {

enum class RoundConnectionState : std::int32_t {
    Online,
    Offline,
    Backgrounded,  // the app was paused, and the server hasn't answered since
    Lost,          // for good: the player leaves
};
BOOST_DESCRIBE_ENUM(RoundConnectionState, Online, Offline, Backgrounded, Lost)

enum class RoundSyncResult : std::int32_t {
    Succeeded,
    Failed,
    RoundExpired,  // the server has forgotten the round
};
BOOST_DESCRIBE_ENUM(RoundSyncResult, Succeeded, Failed, RoundExpired)

// Times are in seconds.
class RoundConnectionConfig final : public Object {
public:
    static constexpr int SyncBallCount = 2;
    // How many balls may be called until the server answers again.
    static constexpr int BufferBallCount = 5;
    static constexpr float CatchUpBallInterval = 1;
    static constexpr float SyncTimeout = 3;
    static constexpr float OfflineRetryInterval = 2;

    // How long a round goes on without the server. Testers change it while they play.
    float DisconnectTimeout = 30;
};

// Whether the round is in step with the server.
class IRoundConnectionService {
public:
    virtual ~IRoundConnectionService() = default;
    virtual Event<RoundConnectionState>& StateChanged() = 0;
    virtual RoundConnectionState State() const = 0;
    // How long it takes until the round is given up; empty while the connection is fine.
    virtual std::optional<float> RemainingTimeoutSeconds() const = 0;
};

class IRoundConnectionReporter {
public:
    virtual ~IRoundConnectionReporter() = default;
    virtual void ReportSync(RoundSyncResult result) = 0;
    // A round that ends without a connection is lost.
    virtual void ReportRoundOver() = 0;
};

// Gives a round up when the server has been silent for too long, or when no more balls may be called without it, and
// has the player leave. Only a sync that succeeds ends the wait: neither a pause nor further failures put the deadline
// off. Rounds that the game ships need no server; they stay online.
class RoundConnectionService final : public Object, public IRoundConnectionService, public IRoundConnectionReporter {
public:
    RoundConnectionService(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<Round::IApplicationPauseTracker> pauses,
                           Ref<INetworkAvailability> network, Ref<Room::IRoundExitService> exitService,
                           Ref<Round::ISyncRoundDataService> serverRound, Ref<IClock> clock,
                           Ref<BallCaller::IBallBuffer> ballBuffer, Ref<Round::IRoundTimerService> timer,
                           Ref<RoundConnectionConfig> config)
        : _roomEventBus(std::move(roomEventBus)),
          _pauses(std::move(pauses)),
          _network(std::move(network)),
          _exitService(std::move(exitService)),
          _serverRound(std::move(serverRound)),
          _clock(std::move(clock)),
          _ballBuffer(std::move(ballBuffer)),
          _timer(std::move(timer)),
          _config(std::move(config)) {}
    void Created() override;
    void Dispose() override;

    Event<RoundConnectionState>& StateChanged() override { return _stateChanged; }
    RoundConnectionState State() const override { return _state; }
    std::optional<float> RemainingTimeoutSeconds() const override;
    void ReportSync(RoundSyncResult result) override;
    void ReportRoundOver() override;

private:
    void OnRoundStarted(const Room::RoundStartedEvent& event);
    void OnPaused();
    void OnResumed(float pauseSeconds);
    void OnNetworkChanged(bool isAvailable);
    void OnBallsEmptied();
    void OnTimeUp();
    void GoOffline();
    void Lose(const char* reason);
    void SetState(RoundConnectionState state);
    void EnsureDeadline();
    Task<> WatchDeadlineAsync(CancellationToken token);
    bool IsDeadlineReached() const { return _deadline && _clock->Elapsed() >= *_deadline; }

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Round::IApplicationPauseTracker> _pauses;
    Ref<INetworkAvailability> _network;
    Ref<Room::IRoundExitService> _exitService;
    Ref<Round::ISyncRoundDataService> _serverRound;
    Ref<IClock> _clock;
    Ref<BallCaller::IBallBuffer> _ballBuffer;
    Ref<Round::IRoundTimerService> _timer;
    Ref<RoundConnectionConfig> _config;
    Event<RoundConnectionState> _stateChanged;
    RoundConnectionState _state = RoundConnectionState::Online;
    bool _isRunning = false;  // between the round's start and its end or loss
    bool _isPaused = false;
    bool _isTimeUp = false;
    std::optional<TimeSpan> _deadline;  // by the clock's Elapsed()
    CancellationSource _watch;          // ends the watch over the deadline
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Bingo::RoundConnection
