#pragma once

#include "Backend/Store.h"

namespace Backend {

// What the round service remembers of a round; the rest is dealt again, by its id.
struct PlayedRound {
    std::string Id;
    std::string RoomId;
    int CardCount = 0;
    int Mode = 1;
    std::int64_t Start = 0;  // in milliseconds since 1970
    bool HasEnded = false;
    JsonValue Report;  // of its end
};
BOOST_DESCRIBE_STRUCT(PlayedRound, (), (Id, RoomId, CardCount, Mode, Start, HasEnded, Report))

// Those of one player, the oldest first.
struct PlayedRounds {
    static constexpr std::size_t Maximum = 20;
    std::vector<PlayedRound> Rounds;

    // For other services.
    static PlayedRounds Of(const Store& records, const std::string& player) {
        return records.Read<PlayedRounds>("kavo-round-processing", player).value_or(PlayedRounds());
    }
};
BOOST_DESCRIBE_STRUCT(PlayedRounds, (), (Rounds))

}  // namespace Backend
