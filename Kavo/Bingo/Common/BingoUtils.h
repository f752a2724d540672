#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"
#include "Kavo/Core/SkuSystem/SkuId.h"

// A ball's letter follows from its number, not from the cell that carries it: fifteen numbers a letter.
namespace Kavo::Bingo::BingoUtils {

// Returns 0 to 4. Numbers below 1 belong to the first column, those above 75 to the last.
int GetColumnIndex(int ballNumber);
std::string GetColumnLetter(int column);
std::string GetBallLetter(int ballNumber);
// The colour of the balls with this letter, and of its column's head. White for any other text.
Colour GetLetterColour(const std::string& letter);

}  // namespace Kavo::Bingo::BingoUtils

namespace Kavo::Bingo::PowerUpsUtils {

// All power-ups that this client supports, in the order of their numbers.
std::span<const Round::PowerUpType> AllPowerUpTypes();
SkuId ToSkuId(Round::PowerUpType powerUpType);

}  // namespace Kavo::Bingo::PowerUpsUtils
