#pragma once

namespace Kavo::Bingo::Social {

// Somebody in the room. What isn't known is empty.
struct PlayerDataModel {
    std::string Id;
    std::string Name;
    // A country's two letters, or "tambo".
    std::string Country;
    // For a Facebook player, the user's id there.
    std::string AvatarId;
    // "embedded" or "facebook"; empty for players that are simulated.
    std::string AvatarType;

    bool operator==(const PlayerDataModel&) const = default;
};

// Places count from 1, for the round's first winner.
struct LeaderboardEntry {
    PlayerDataModel Player;
    int Place = 0;

    bool operator==(const LeaderboardEntry&) const = default;
};

}  // namespace Kavo::Bingo::Social
