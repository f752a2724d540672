/*
 * Finds the rules page for a bingo pattern, trying the classic one second; the pointer returned
 * leads into Pages and is valid only while that vector is unchanged.
 */
#include "Kavo/Features/Lobby/RoomSelect/BcsRulesPatternPages.h"

namespace Kavo::Features::Lobby {

using RoomProgression::BingoPatternDtoType;

const Template<RulesPopup::RulesPopupPageView>* BcsRulesPatternPages::GetPage(BingoPatternDtoType pattern) const {
    for (const auto wanted : {pattern, BingoPatternDtoType::Classic}) {
        auto found = std::ranges::find(Pages, wanted, &PatternPage::Pattern);
        if (found != Pages.end()) {
            return &found->Page;
        }
    }
    return nullptr;
}

}  // namespace Kavo::Features::Lobby
