#pragma once

#include "Kavo/Features/Room/BingoPatternType.h"
#include "Kavo/Features/RoomProgression/Api/RoomDataModel.h"

namespace Kavo::Features::Room::RoomBingoPatternResolver {

// The type that describes a room best, judging by its modules.
BingoPatternType Resolve(const RoomProgression::RoomDataModel& room);
BingoPatternType ResolvePath(RoomProgression::PathDtoMechanicType mechanic);

}  // namespace Kavo::Features::Room::RoomBingoPatternResolver
