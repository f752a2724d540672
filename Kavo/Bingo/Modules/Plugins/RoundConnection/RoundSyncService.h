#pragma once

#include "Kavo/Bingo/Modules/Basis/Social/IWinnerScheduler.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/RoundProcessingClient.h"
#include "Kavo/Bingo/Modules/Plugins/RoundConnection/RoundConnectionService.h"

namespace Kavo::Bingo::RoundConnection {

// Tells the server every few balls how far the round has come, and reports whether it answered; the content of the
// answer isn't used. Each answer allows some more balls. Without an answer it asks again and again. While the
// connection is lost, the other players win nothing.
class RoundSyncService final : public Object {
public:
    RoundSyncService(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<Round::IRoundProcessingClient> client,
                     Ref<Round::IRoundDataService> roundDataService, Ref<Round::ISyncRoundDataService> serverRound,
                     Ref<Round::IApplicationPauseTracker> pauses, Ref<INetworkAvailability> network,
                     Ref<IRoundConnectionService> connection, Ref<IRoundConnectionReporter> reporter,
                     Ref<BallCaller::IBallBuffer> ballBuffer, Ref<Social::IWinnerScheduler> winners)
        : _roomEventBus(std::move(roomEventBus)),
          _client(std::move(client)),
          _roundDataService(std::move(roundDataService)),
          _serverRound(std::move(serverRound)),
          _pauses(std::move(pauses)),
          _network(std::move(network)),
          _connection(std::move(connection)),
          _reporter(std::move(reporter)),
          _ballBuffer(std::move(ballBuffer)),
          _winners(std::move(winners)) {}
    void Created() override;
    void Dispose() override;

private:
    void OnRoundStarted(const Room::RoundStartedEvent& event);
    void OnRoundEnded(const Room::RoundEndedEvent&) { Stop(); }
    void OnBallCalled(const Room::BallCalledEvent& event);
    void OnPaused();
    void OnResumed(float pauseSeconds);
    void OnNetworkChanged(bool isAvailable);
    void OnStateChanged(RoundConnectionState state);
    void OnWinnerAssigned(const Social::PlayerDataModel& player, int place, bool isCatchUp);
    bool IsRunning() const { return _running.has_value(); }
    void Stop();
    void StartSync();
    void SyncNow();
    // Asks until the server has answered, the app is paused or the round is over.
    Task<> SyncAsync(CancellationToken token);
    // Returns nothing if the round has ended meanwhile.
    Task<std::optional<RoundSyncResult>> SendAsync(CancellationToken token);
    RoundSyncResult Judge(const std::exception_ptr& error, const Round::SyncCursorDataModel& cursor) const;

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Round::IRoundProcessingClient> _client;
    Ref<Round::IRoundDataService> _roundDataService;
    Ref<Round::ISyncRoundDataService> _serverRound;
    Ref<Round::IApplicationPauseTracker> _pauses;
    Ref<INetworkAvailability> _network;
    Ref<IRoundConnectionService> _connection;
    Ref<IRoundConnectionReporter> _reporter;
    Ref<BallCaller::IBallBuffer> _ballBuffer;
    Ref<Social::IWinnerScheduler> _winners;
    std::optional<CancellationSource> _running;  // set while the round runs
    CancellationSource _request;                 // ends the request under way when a pause is over
    CancellationSource _retryWait;
    Round::SyncCursorDataModel _cursor;
    int _ballsSinceSync = 0;
    bool _isPaused = false;
    bool _isSyncing = false;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Bingo::RoundConnection
