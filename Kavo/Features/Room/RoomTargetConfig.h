#pragma once

#include "Kavo/Features/RoundModes/IRoundModesService.h"

namespace Kavo::Features::Room {

// What a room asks of the player, and what he may choose there.
struct RoomTargetConfig {
    std::string TargetUnit;  // names the target's icon
    // Points that complete the room.
    int TargetValue = 0;
    std::vector<int> AllowedCardsCount;
    // A mode's place here is its index.
    std::vector<Features::RoundModes::RoundModeData> RoundModes;
};

}  // namespace Kavo::Features::Room
