/*
 * Shows a called ball on the table, with the letter and the colour of its column.
 */
#include "App/Cards/CardsTable.h"

#include "Kavo/Bingo/Common/BingoUtils.h"

namespace App {

COMPONENT(CardsTable);

void CardsTable::ShowBall(int number) {
    static const std::array<std::pair<const char*, Colour>, 5> Columns{{{"B", Colour::Parse("#EE5038")},
                                                                        {"I", Colour::Parse("#F59A23")},
                                                                        {"N", Colour::Parse("#3BB273")},
                                                                        {"G", Colour::Parse("#2692D9")},
                                                                        {"O", Colour::Parse("#8A5ED2")}}};
    // The index must lie between 0 and 4, as the array does not check it: 0 gives B, 4 gives O.
    const auto& [letter, colour] = Columns[static_cast<std::size_t>(Bingo::BingoUtils::GetColumnIndex(number))];
    _ball->Fill = colour;
    _letter->Text = letter;
    _number->Text = std::to_string(number);
    // Comes last, so that a hidden ball appears with its new number.
    _ball->Owner().SetActive(true);
}

}  // namespace App
