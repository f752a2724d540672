#pragma once

#include "Backend/Store.h"

namespace Backend {

// What the round service stores of a round. The cards and balls aren't stored: the id deals them again.
struct PlayedRound {
    std::string Id;
    std::string RoomId;
    int CardCount = 0;
    int Mode = 1;
    std::int64_t Start = 0;  // in milliseconds since 1970
    bool HasEnded = false;
    JsonValue Report;  // the game's report of the round's end
};
BOOST_DESCRIBE_STRUCT(PlayedRound, (), (Id, RoomId, CardCount, Mode, Start, HasEnded, Report))

// The latest rounds of a player, the oldest first.
struct PlayedRounds {
    static constexpr std::size_t Maximum = 20;
    std::vector<PlayedRound> Rounds;

    // The player's latest rounds, for other services to read.
    static PlayedRounds Of(const Store& records, const std::string& player) {
        return records.Read<PlayedRounds>("kavo-round-processing", player).value_or(PlayedRounds());
    }
};
BOOST_DESCRIBE_STRUCT(PlayedRounds, (), (Rounds))

}  // namespace Backend
