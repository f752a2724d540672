#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"

namespace Kavo::Bingo::Round {

struct BingoRoundInfoModel {
    float BallIntervalSeconds = 0;
    // The time for the last daubs, between the end of the round's time and the end of the round.
    float GracePeriodSeconds = 0;
};

class IBingoRoundInfoProvider : public Room::IModuleInfoProvider {
public:
    // Empty if the room has another kind of round.
    virtual const std::optional<BingoRoundInfoModel>& InfoModel() const = 0;
};

}  // namespace Kavo::Bingo::Round
