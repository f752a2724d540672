#pragma once

#include "Backend/RoundDealer.h"

namespace Backend {

// The rooms in their order, which never ends. The game ships the first ones with some rounds, in
// Assets/Streaming/Configs/Rooms: RoundDealerTests write them.
class Rooms {
public:
    // Those that the game ships.
    static constexpr int ShippedCount = 7;

    // As the game reads it.
    static JsonValue Describe(int number);
    // Empty for what is no room's id.
    static std::optional<int> NumberOf(std::string_view roomId);
    static RoundWishes WishesOf(int number);
};

}  // namespace Backend
