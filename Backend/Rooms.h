#pragma once

#include "Backend/RoundDealer.h"

namespace Backend {

// The settings of all rooms. They go on for ever, as the last themes repeat. The game ships the first ones with some
// rounds, in Assets/Streaming/Configs/Rooms, which RoundDealerTests write.
class Rooms {
public:
    // How many rooms the game ships.
    static constexpr int ShippedCount = 7;

    // The room's settings, as the game reads them.
    static JsonValue Describe(int number);
    // The number in a room's id; empty if the text is no room's id.
    static std::optional<int> NumberOf(std::string_view roomId);
    static RoundWishes WishesOf(int number);
};

}  // namespace Backend
