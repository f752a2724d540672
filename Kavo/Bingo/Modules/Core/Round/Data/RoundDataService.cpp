/*
 * Keeps the loaded round's data and works out each card's bingo patterns on first request, from
 * the provider with the highest priority.
 */
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundDataService.h"

namespace Kavo::Bingo::Round {

void RoundDataService::Created() {
    Object::Created();
    _roundDataLoaded = _roomEventBus->Subscribe<Room::RoundDataLoadedEvent>(this, &RoundDataService::OnRoundDataLoaded);
}

void RoundDataService::OnRoundDataLoaded(const Room::RoundDataLoadedEvent& event) {
    _roundData = event.RoundData;
    // The next request builds them anew for the new cards. References handed out earlier end here,
    // so callers shouldn't keep them across rounds.
    _patternsByCard.reset();
}

const std::vector<BingoPattern>& RoundDataService::GetBingoPatternsForCard(int cardId) {
    if (!_patternsByCard && _roundData && !_patternProviders.empty()) {
        std::vector<int> cardIds;
        for (const auto& card : _roundData->Cards) {
            cardIds.push_back(card.CardId);
        }
        // Among providers with equal priority, the one registered first is used.
        auto best =
            std::ranges::max_element(_patternProviders, {}, [](const auto& provider) { return provider->Priority(); });
        _patternsByCard = (*best)->GetPatterns(cardIds);
    }
    // Without a round or a provider nothing is cached: the call throws as for an unknown card, and
    // a later one tries again.
    auto found = _patternsByCard ? _patternsByCard->find(cardId) : decltype(_patternsByCard->end())();
    if (!_patternsByCard || found == _patternsByCard->end()) {
        throw ArgumentError("cardId", "The round has no card " + std::to_string(cardId));
    }
    return found->second;
}

}  // namespace Kavo::Bingo::Round
