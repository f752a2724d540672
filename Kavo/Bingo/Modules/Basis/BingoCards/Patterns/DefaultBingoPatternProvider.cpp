/*
 * Looks up the patterns of the configured kind once per call and gives each card id its own copy
 * of the list, so that cards don't share one.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/DefaultBingoPatternProvider.h"

namespace Kavo::Bingo::BingoCards {

OrderedMap<int, BingoPatternList> DefaultBingoPatternProvider::GetPatterns(const std::vector<int>& cardIds) const {
    auto patterns = _patternsProvider->GetPatternsById({_infoProvider->InfoModel().BingoPatternType});
    OrderedMap<int, BingoPatternList> byCard;
    for (int cardId : cardIds) {
        byCard.emplace(cardId, patterns);
    }
    return byCard;
}

}  // namespace Kavo::Bingo::BingoCards
