#pragma once

namespace Kavo::Bingo::Social {

struct PlayerJoinSimulationOptions {
    float JoiningWindowDurationSeconds = 0;
    // The window of a normal start. The shorter the real one is in comparison, the fuller the room is from the
    // beginning.
    float MaxJoiningWindowDurationSeconds = 0;
};

// Fills the room with players before the round starts.
class IPlayerJoinSimulator {
public:
    virtual ~IPlayerJoinSimulator() = default;
    // Raised with the avatar of a player who is about to join. Whoever shows that calls PlayerJoined() when the player
    // has arrived.
    virtual Event<std::string>& PlayerJoining() = 0;
    virtual Event<int>& PlayersCountChanged() = 0;
    virtual Event<int>& BingosLeftChanged() = 0;
    virtual int PlayersCount() const = 0;
    virtual int BingosLeft() const = 0;
    virtual void Setup(int playersCount, int totalBingosLeft, PlayerJoinSimulationOptions options) = 0;
    virtual Task<> SimulateAsync(PlayerJoinSimulationOptions options, float preRoundAppPauseSeconds,
                                 CancellationToken token) = 0;
    // Has all players in the room at once.
    virtual void Complete() = 0;
    virtual void PlayerJoined() = 0;
};

}  // namespace Kavo::Bingo::Social
