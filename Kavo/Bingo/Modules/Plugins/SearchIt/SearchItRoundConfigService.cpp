/*
 * Stores what each card of a round hides, and turns it into bingo patterns. The event with the
 * round data fills the service; Check() and GetPatterns() read it afterwards. Before that the
 * target is 0, so Check() throws for any card id.
 */
#include "Kavo/Bingo/Modules/Plugins/SearchIt/SearchItRoundConfigService.h"

#include "Kavo/Bingo/Common/Combinations.h"

namespace Kavo::Bingo::SearchIt {

static const ClassLogger Log("SearchItRoundConfigService");

void SearchItRoundConfigService::Created() {
    _roundDataLoaded =
        _roomEventBus->Subscribe<Room::RoundDataLoadedEvent>(this, &SearchItRoundConfigService::OnRoundDataLoaded);
}

void SearchItRoundConfigService::OnRoundDataLoaded(const Room::RoundDataLoadedEvent& event) {
    const auto& round = *event.RoundData;
    if (!round.SearchIt) {
        return;
    }
    Log->Info("Received SearchIt config: " + Json::Write(*round.SearchIt));
    _targetAmount = round.SearchIt->TargetAmount;
    // No card of an earlier round may stay in the map.
    _itemsPerCard.clear();
    // Cards and lists belong together by position, up to the end of the shorter one. With three
    // cards and two lists the third card gets no entry, and Check() rejects it.
    for (std::size_t i = 0; i < std::min(round.Cards.size(), round.SearchIt->ItemsPerCard.size()); i++) {
        _itemsPerCard.emplace(round.Cards[i].CardId, round.SearchIt->ItemsPerCard[i]);
    }
}

// Whether the item has cells, and the card has all of them. During the round, the cells are looked up without a check.
static bool LiesOnCard(const Item& item) {
    // The test for emptiness is needed, because all_of is true for an empty range.
    return !item.CellIndexes.empty() &&
           std::ranges::all_of(item.CellIndexes, [](int index) { return index >= 0 && index < 25; });
}

void SearchItRoundConfigService::Check(const std::vector<int>& cardIds) const {
    for (const int cardId : cardIds) {
        const auto items = _itemsPerCard.find(cardId);
        // The order matters: the target is at least 1 before it is cast to an unsigned type, and
        // the entry exists before its size is read.
        if (_targetAmount < 1 || items == _itemsPerCard.end() ||
            items->second.size() < static_cast<std::size_t>(_targetAmount)) {
            throw ArgumentError("searchIt", "Card " + std::to_string(cardId) + " hides too little for a bingo.");
        }
        if (!std::ranges::all_of(items->second, LiesOnCard)) {
            throw ArgumentError("searchIt", "Card " + std::to_string(cardId) + " hides something beside itself.");
        }
    }
}

OrderedMap<int, BingoCards::BingoPatternList> SearchItBingoPatternProvider::GetPatterns(
    const std::vector<int>& cardIds) const {
    OrderedMap<int, BingoCards::BingoPatternList> patterns;
    // Each requested card gets an entry, even if nothing is known of it.
    for (const int cardId : cardIds) {
        patterns.emplace(cardId, BingoCards::BingoPatternList());
    }
    for (const auto& [cardId, items] : _roundConfig->ItemsPerCard()) {
        // Each choice of TargetAmount() things is a bingo of its own, so the number grows fast: 2
        // of 3 things give 3 patterns, 5 of 10 give 252.
        for (const auto& found : Combinations(items, _roundConfig->TargetAmount())) {
            std::vector<int> cells;
            for (const auto& item : found) {
                // Cells that two things share are kept twice: {3, 1} and {9, 1} become 3, 1, 9, 1.
                cells.insert(cells.end(), item.CellIndexes.begin(), item.CellIndexes.end());
            }
            patterns[cardId].emplace_back(std::move(cells), 0);
        }
    }
    return patterns;
}

}  // namespace Kavo::Bingo::SearchIt
