#pragma once

#include "Kavo/Features/Room/BingoPatternType.h"
#include "Kavo/Features/RoomProgression/Api/RoomDataModel.h"

namespace Kavo::Features::Room::RoomBingoPatternResolver {

// What a room is called by, of all that its modules do to win a bingo.
BingoPatternType Resolve(const RoomProgression::RoomDataModel& room);
BingoPatternType ResolvePath(RoomProgression::PathDtoMechanicType mechanic);

}  // namespace Kavo::Features::Room::RoomBingoPatternResolver
