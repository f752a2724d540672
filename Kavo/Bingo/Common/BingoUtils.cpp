/*
 * Translates ball numbers into columns, letters and colours, and power-ups into SKU ids. The ball
 * functions build on each other: the number gives the column, the column the letter, and the
 * letter the colour.
 */
#include "Kavo/Bingo/Common/BingoUtils.h"

namespace Kavo::Bingo {

int BingoUtils::GetColumnIndex(int ballNumber) {
    // The upper bounds belong to their column: 15 gives 0, 16 gives 1, and 61 gives 4.
    return ballNumber <= 15 ? 0 : ballNumber <= 30 ? 1 : ballNumber <= 45 ? 2 : ballNumber <= 60 ? 3 : 4;
}

std::string BingoUtils::GetColumnLetter(int column) {
    // Column 4 and those out of range share the "O", so the index stays within 0 to 3.
    return column >= 0 && column <= 3 ? std::string(1, "BING"[column]) : "O";
}

std::string BingoUtils::GetBallLetter(int ballNumber) {
    return GetColumnLetter(GetColumnIndex(ballNumber));
}

Colour BingoUtils::GetLetterColour(const std::string& letter) {
    static const std::map<std::string, Colour> columns{{"B", Colour::Parse("#EE5038")},
                                                       {"I", Colour::Parse("#F59A23")},
                                                       {"N", Colour::Parse("#3BB273")},
                                                       {"G", Colour::Parse("#2692D9")},
                                                       {"O", Colour::Parse("#8A5ED2")}};
    auto found = columns.find(letter);
    // Letters must match exactly: a lower-case "b" gets the default colour too.
    return found == columns.end() ? Colour() : found->second;
}

std::span<const Round::PowerUpType> PowerUpsUtils::AllPowerUpTypes() {
    return Enums::All<Round::PowerUpType>();
}

SkuId PowerUpsUtils::ToSkuId(Round::PowerUpType powerUpType) {
    auto number = static_cast<int>(powerUpType);
    // Checked first, because the cast below would turn any number into some id.
    if (powerUpType < Round::PowerUpType::SingleDaub || powerUpType > Round::PowerUpType::SuperCharger) {
        throw ArgumentError("powerUpType", "There is no power-up " + std::to_string(number));
    }
    // Adds the power-up's number to the first id, so the power-up ids in SkuId must keep the order
    // and spacing of PowerUpType.
    return static_cast<SkuId>(static_cast<int>(SkuId::PowerUpSingleDaub) + number);
}

}  // namespace Kavo::Bingo
