#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"
#include "Kavo/Core/SkuSystem/SkuId.h"

// A ball's letter follows from its number, not from the cell that carries it: fifteen numbers a letter.
namespace Kavo::Bingo::BingoUtils {

// 0 to 4; numbers outside belong to the first or the last column.
int GetColumnIndex(int ballNumber);
std::string GetColumnLetter(int column);
std::string GetBallLetter(int ballNumber);
// That of its balls, and of its column's head. White for any other text.
Colour GetLetterColour(const std::string& letter);

}  // namespace Kavo::Bingo::BingoUtils

namespace Kavo::Bingo::PowerUpsUtils {

// Those that this client supports, in the order of their numbers.
std::span<const Round::PowerUpType> AllPowerUpTypes();
SkuId ToSkuId(Round::PowerUpType powerUpType);

}  // namespace Kavo::Bingo::PowerUpsUtils
