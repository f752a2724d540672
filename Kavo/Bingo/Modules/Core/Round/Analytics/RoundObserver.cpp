/*
 * Keeps the card list and the character's finished cycles up to date from room events, and works
 * out from them the figures that the trackers report. Created() has to run before CardsReadyEvent
 * is published, or the card list stays empty.
 */
#include "Kavo/Bingo/Modules/Core/Round/Analytics/RoundObserver.h"

namespace Kavo::Bingo::Round {

void RoundObserver::Created() {
    Object::Created();
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::CardsReadyEvent>(
        this, [](RoundObserver* self, const Room::CardsReadyEvent& event) { self->_cards = event.Cards; }));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::CharacterChargedEvent>(
        this, [](RoundObserver* self, const Room::CharacterChargedEvent& event) {
            if (event.Completed) {
                self->_completions++;
                // Character() adds the current step to this sum: a filled cycle of 4 and a current
                // step of 1 give 5.
                self->_completedSteps += event.StepsToFill;
            }
        }));
}

CardNumbers RoundObserver::OneToGoCounts() const {
    return ForEachCard([this](const auto& card) {
        return _xToGoChecker->Check(card, _roundDataService->GetBingoPatternsForCard(card->Id()), 1).size();
    });
}

OrderedSet<BingoPattern> RoundObserver::CompletePatterns(const BingoCards::IBingoCard& card) const {
    auto patterns = card.CompletedBingoPatterns();
    for (auto& pattern : _bingoChecker->CheckBingo(card, _roundDataService->GetBingoPatternsForCard(card.Id()))) {
        // The set keeps a pattern once when it is both won and found by the checker.
        patterns.insert(std::move(pattern));
    }
    return patterns;
}

}  // namespace Kavo::Bingo::Round
