/*
 * Turns valid daubs and instant bingos into lists of completed patterns and hands them to the flow
 * coordinator. The cards arrive with the event that they are ready, and later events are looked up
 * in that list, so an event for a card that isn't in it is ignored. A daub goes through the
 * completion service and the calculator, while an instant bingo makes a pattern of its own cell
 * alone.
 */
#include "Kavo/Bingo/Modules/Plugins/Path/PathBingoDetector.h"

namespace Kavo::Bingo::Path {

using BingoCards::BingoPatternList;

static const ClassLogger Log("PathBingoDetector");

OrderedMap<int, BingoPatternList> PathBingoPatternProvider::GetPatterns(const std::vector<int>& cardIds) const {
    OrderedMap<int, BingoPatternList> none;
    for (const int cardId : cardIds) {
        // Each card gets an entry with an empty list, so a lookup by card id still finds one.
        none.emplace(cardId, BingoPatternList());
    }
    return none;
}

void PathBingoDetector::Start(CancellationToken token) {
    _token = std::move(token);
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::CardsReadyEvent>(this, &PathBingoDetector::OnCardsReady));
    _subscriptions.push_back(
        _roomEventBus->Subscribe<Room::CellValidDaubedEvent>(this, &PathBingoDetector::OnCellValidDaubed));
    _subscriptions.push_back(
        _roomEventBus->Subscribe<Room::InstantBingoEvent>(this, &PathBingoDetector::OnInstantBingo));
}

void PathBingoDetector::Dispose() {
    std::exchange(_subscriptions, {}).clear();
    _cards.clear();
}

Ref<BingoCards::IBingoCard> PathBingoDetector::FindOpenCard(int cardId, int cellIndex,
                                                            std::optional<BingoCards::DaubSource> source) const {
    const auto card = std::ranges::find(_cards, cardId, [](const auto& candidate) { return candidate->Id(); });
    return card != _cards.end() && BingoCards::CanRequestBingo(card->get(), cellIndex, source) ? *card : nullptr;
}

void PathBingoDetector::OnCellValidDaubed(const Room::CellValidDaubedEvent& event) {
    auto card = FindOpenCard(event.CardId, event.Cell->Index(), event.Source);
    if (!card) {
        return;
    }
    const auto daubed = CellSet::DaubedOf(*card);
    const auto completed = _completionService->GetNewlyCompletedPatternIndexes(card->Id(), daubed);
    // The patterns count as completed at once, because the next daub may come while this bingo is still being shown.
    _completionService->CompletePatterns(card->Id(), completed);
    BingoPatternList patterns;
    for (const int index : completed) {
        patterns.emplace_back(_calculator->GetCells(_roundConfig->RoundConfig(), index, daubed).Indexes(), 0);
    }
    // Also runs with an empty list, since the coordinator then still has the characters walk.
    Process(std::move(card), std::move(patterns));
}

void PathBingoDetector::OnInstantBingo(const Room::InstantBingoEvent& event) {
    if (auto card = FindOpenCard(event.Cell->CardId(), event.Cell->Index(), std::nullopt)) {
        // The completion service isn't told, so the card's path patterns stay as they were.
        Process(std::move(card), {{{event.Cell->Index()}, 0}});
    }
}

void PathBingoDetector::Process(Ref<BingoCards::IBingoCard> card, BingoPatternList patterns) {
    // The handlers don't wait for the flow, so several can be pending for one card. The
    // coordinator takes them in turn.
    Forget(_flowCoordinator->ProcessAsync(std::move(card), std::move(patterns), _token), Log, _token);
}

}  // namespace Kavo::Bingo::Path
