#pragma once

namespace Kavo::Bingo::Social {

struct PlayerJoinSimulationOptions {
    float JoiningWindowDurationSeconds = 0;
    // Of a normal start: the shorter the window, the fuller the room is from the beginning.
    float MaxJoiningWindowDurationSeconds = 0;
};

// Fills the room before the round starts.
class IPlayerJoinSimulator {
public:
    virtual ~IPlayerJoinSimulator() = default;
    // With the avatar. Whoever shows it calls PlayerJoined() when the player is there.
    virtual Event<std::string>& PlayerJoining() = 0;
    virtual Event<int>& PlayersCountChanged() = 0;
    virtual Event<int>& BingosLeftChanged() = 0;
    virtual int PlayersCount() const = 0;
    virtual int BingosLeft() const = 0;
    virtual void Setup(int playersCount, int totalBingosLeft, PlayerJoinSimulationOptions options) = 0;
    virtual Task<> SimulateAsync(PlayerJoinSimulationOptions options, float preRoundAppPauseSeconds,
                                 CancellationToken token) = 0;
    // Everybody is there.
    virtual void Complete() = 0;
    virtual void PlayerJoined() = 0;
};

}  // namespace Kavo::Bingo::Social
