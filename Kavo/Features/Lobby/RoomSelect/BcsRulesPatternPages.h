#pragma once

#include "Kavo/Features/RoomProgression/Api/RoomModulesDataModel.h"
#include "Kavo/Features/RulesPopup/RulesPopupDefinition.h"

namespace Kavo::Features::Lobby {

// The rules that the player can read before a round have a page about the pattern of his room. This says which of the
// pages that is, and how it looks for each pattern.
struct BcsRulesPatternPages {
    struct PatternPage {
        RoomProgression::BingoPatternDtoType Pattern = RoomProgression::BingoPatternDtoType::Classic;
        Template<RulesPopup::RulesPopupPageView> Page;
        BOOST_DESCRIBE_CLASS(PatternPage, (), (Pattern, Page), (), ())
    };

    int PatternPageIndex = 0;  // the page's place among those of the rules
    std::vector<PatternPage> Pages;

    // A pattern without a page of its own has that of the classic one. Null when there is none either.
    const Template<RulesPopup::RulesPopupPageView>* GetPage(RoomProgression::BingoPatternDtoType pattern) const;
};
BOOST_DESCRIBE_STRUCT(BcsRulesPatternPages, (), (PatternPageIndex, Pages))

}  // namespace Kavo::Features::Lobby
