/*
 * Declares the scheduler that hands out the round's winners over time and lets the player's bingos
 * take the next place. Setup() fills the queue and Start() begins to work through it. Freeze()
 * holds the timed winners back, and Unfreeze() lets the overdue ones follow together. Listeners
 * get each winner with the place and a catch-up flag, and a separate event when the catching up is
 * over.
 */
#pragma once

#include <deque>

#include "Kavo/Bingo/Modules/Basis/Social/IWinnerScheduler.h"
#include "Kavo/Bingo/Modules/Basis/Social/MockPlayerDataService.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/IApplicationPauseTracker.h"

namespace Kavo::Bingo::Social {

class WinnerScheduler final : public Object, public IWinnerScheduler {
public:
    WinnerScheduler(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<IMockPlayerDataService> players,
                    Ref<Round::IApplicationPauseTracker> pauseTracker)
        : _roomEventBus(std::move(roomEventBus)),
          _players(std::move(players)),
          _pauseTracker(std::move(pauseTracker)) {}

    Event<PlayerDataModel, int, bool>& WinnerAssigned() override { return _winnerAssigned; }
    Event<>& WinnersCatchUpCompleted() override { return _winnersCatchUpCompleted; }
    void Setup(PlayerDataModel mainPlayer, std::vector<Round::WinnerEventDataModel> winners,
               std::int64_t roundStartTimeServerMs) override;
    void Start(float roundStartTimeSeconds) override;
    void Stop() override;
    void Freeze() override;
    void Unfreeze() override;
    void Dispose() override { Stop(); }

private:
    Task<> RunAsync(CancellationToken token);
    // Returns whether the next winner's time has come; false if something else ended the wait.
    Task<bool> WaitForNextAsync(CancellationToken token);
    void CompleteCatchUp();
    void OnBingoReceived(const Room::BingoReceivedEvent& event);
    void OnResumed(float pauseSeconds);
    Task<> CatchUpInNextFrameAsync(CancellationToken token);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<IMockPlayerDataService> _players;
    Ref<Round::IApplicationPauseTracker> _pauseTracker;
    PlayerDataModel _mainPlayer;
    // The front is the next winner, whose place the player gets with a bingo.
    std::deque<Round::WinnerEventDataModel> _queue;
    std::int64_t _roundStartTimeServerMs = 0;
    // In game time. It moves back with each pause: after 10 s of pause, 50 becomes 40.
    double _roundStartTimeSeconds = 0;
    bool _isCatchingUp = false;
    bool _isFrozen = false;
    // Has a value between Start() and Stop(). OnResumed() relies on that, and its subscription
    // ends before the value is taken away.
    std::optional<CancellationSource> _lifetime;
    CancellationSource _waiting;  // ends the wait for the next winner, or for Unfreeze()
    std::vector<Subscription> _subscriptions;
    Event<PlayerDataModel, int, bool> _winnerAssigned;
    Event<> _winnersCatchUpCompleted;
};

}  // namespace Kavo::Bingo::Social
