#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"

namespace Kavo::Bingo::Round {

struct BingoRoundInfoModel {
    float BallIntervalSeconds = 0;
    // Between the end of the time and that of the round, for the last daubs.
    float GracePeriodSeconds = 0;
};

class IBingoRoundInfoProvider : public Room::IModuleInfoProvider {
public:
    // Empty in rooms whose round is of another kind.
    virtual const std::optional<BingoRoundInfoModel>& InfoModel() const = 0;
};

}  // namespace Kavo::Bingo::Round
