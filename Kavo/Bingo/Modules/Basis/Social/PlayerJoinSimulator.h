/*
 * Holds two ways to fill a room behind one interface: a simulation with timed joins, and a fixed
 * room for one player. Callers run Setup() first, then SimulateAsync(), and Complete() when the
 * round starts. The counts can be asked for at any point, and changes come through the events.
 */
#pragma once

#include "Base/Random.h"
#include "Kavo/Bingo/Modules/Basis/Social/IPlayerJoinSimulator.h"
#include "Kavo/Bingo/Modules/Basis/Social/MockPlayerDataService.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/IApplicationPauseTracker.h"

namespace Kavo::Bingo::Social {

// Some players are there from the beginning, the others join one by one, and the room's bingos grow with their number.
// After a pause of the app all are there.
class PlayerJoinSimulator final : public Object, public IPlayerJoinSimulator {
public:
    PlayerJoinSimulator(Ref<IMockPlayerDataService> players, Ref<Round::IApplicationPauseTracker> pauseTracker)
        : _players(std::move(players)), _pauseTracker(std::move(pauseTracker)) {}

    // Carries the avatar id of the player who is about to join. The listener reports back with
    // PlayerJoined(), which does the counting.
    Event<std::string>& PlayerJoining() override { return _playerJoining; }
    Event<int>& PlayersCountChanged() override { return _playersCountChanged; }
    Event<int>& BingosLeftChanged() override { return _bingosLeftChanged; }
    int PlayersCount() const override { return _playersCount; }
    int BingosLeft() const override { return _bingosLeft; }
    void Setup(int playersCount, int totalBingosLeft, PlayerJoinSimulationOptions options) override;
    Task<> SimulateAsync(PlayerJoinSimulationOptions options, float preRoundAppPauseSeconds,
                         CancellationToken token) override;
    void Complete() override;
    void PlayerJoined() override;

private:
    // Fills the room and stops a running simulation; used when the app was paused before or during
    // the joining.
    void CatchUp();
    void SetPlayersCount(int count);
    void SetBingosLeft(int bingosLeft);
    // The share of the bingos that belongs to this many players, rounded to a whole number; 0 if
    // the room has no players.
    int BingosLeftFor(int playersCount) const;

    Ref<IMockPlayerDataService> _players;
    Ref<Round::IApplicationPauseTracker> _pauseTracker;
    Random _random;
    // The targets from Setup(). Until it has run they are 0, so SimulateAsync() finds nobody
    // missing and ends at once.
    int _totalPlayersCount = 0;
    int _totalBingosLeft = 0;
    int _playersCount = 0;
    int _bingosLeft = 0;
    // Replaced by each simulation that has players to wait for, and linked to the caller's token.
    CancellationSource _joining;
    Event<std::string> _playerJoining;
    Event<int> _playersCountChanged;
    Event<int> _bingosLeftChanged;
};

// In the welcome round the player is alone.
class PlayerJoinFtueSimulator final : public Object, public IPlayerJoinSimulator {
public:
    // Has to exist for the interface, but is never raised here because nobody joins.
    Event<std::string>& PlayerJoining() override { return _playerJoining; }
    Event<int>& PlayersCountChanged() override { return _playersCountChanged; }
    Event<int>& BingosLeftChanged() override { return _bingosLeftChanged; }
    int PlayersCount() const override { return 1; }
    int BingosLeft() const override { return 2; }
    // Ignores the numbers of the round and raises the fixed ones, so that listeners get their
    // first values as in a simulated room.
    void Setup(int, int, PlayerJoinSimulationOptions) override {
        _playersCountChanged.Raise(PlayersCount());
        _bingosLeftChanged.Raise(BingosLeft());
    }
    Task<> SimulateAsync(PlayerJoinSimulationOptions, float, CancellationToken) override { return ReadyTask(); }
    void Complete() override {}
    void PlayerJoined() override {}

private:
    Event<std::string> _playerJoining;
    Event<int> _playersCountChanged;
    Event<int> _bingosLeftChanged;
};

}  // namespace Kavo::Bingo::Social
