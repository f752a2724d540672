/*
 * Turns the daub events of a room into calls of the bingo service. The cards event fills the list
 * in which the two other handlers look up their card, so a daub that arrives before it finds no
 * card and is dropped. Both handlers pass the guard CanRequestBingo and end in Complete, which
 * does not wait for the bingo to be shown.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Bingo/BingoDetector.h"

namespace Kavo::Bingo::BingoCards {

static const ClassLogger Log("DefaultBingoDetector");
static const ClassLogger GuardLog("BingoDetectionGuard");

bool CanRequestBingo(const IBingoCard* card, int cellIndex, std::optional<DaubSource> source) {
    // Find returns null for an unknown card id; that case ends here without a warning.
    if (!card) {
        return false;
    }
    if (card->BingoCount() < card->MaxBingoCount()) {
        return true;
    }
    GuardLog->Warn(
        Text::Format("Skipped bingo request because the card has no remaining bingos. CardId: {0}, "
                     "BingoCount: {1}, MaxBingoCount: {2}, CellIndex: {3}{4}",
                     card->Id(), card->BingoCount(), card->MaxBingoCount(), cellIndex,
                     source ? ", DaubSource: " + Enums::Name(*source) : ""));
    return false;
}

void DefaultBingoDetector::Start(CancellationToken token) {
    // Stored before the subscriptions, because a handler passes it on with every bingo.
    _token = std::move(token);
    _subscriptions.push_back(
        _roomEventBus->Subscribe<Room::CardsReadyEvent>(this, &DefaultBingoDetector::OnCardsReady));
    _subscriptions.push_back(
        _roomEventBus->Subscribe<Room::CellValidDaubedEvent>(this, &DefaultBingoDetector::OnCellDaubed));
    _subscriptions.push_back(
        _roomEventBus->Subscribe<Room::InstantBingoEvent>(this, &DefaultBingoDetector::OnInstantBingo));
}

void DefaultBingoDetector::Dispose() {
    // The member is emptied before the subscriptions are released, so code that runs during the
    // release sees an empty list.
    std::exchange(_subscriptions, {}).clear();
    _cards.clear();
}

Ref<IBingoCard> DefaultBingoDetector::Find(int cardId) const {
    auto found = std::ranges::find_if(_cards, [&](const auto& card) { return card->Id() == cardId; });
    return found == _cards.end() ? nullptr : *found;
}

void DefaultBingoDetector::OnCellDaubed(const Room::CellValidDaubedEvent& event) {
    auto card = Find(event.CardId);
    if (!CanRequestBingo(card.get(), event.Cell->Index(), event.Source)) {
        return;
    }
    auto bingos = _bingoChecker->CheckBingo(*card, _roundDataService->GetBingoPatternsForCard(card->Id()));
    if (!bingos.empty()) {
        Complete(std::move(card), std::move(bingos));
    }
}

void DefaultBingoDetector::OnInstantBingo(const Room::InstantBingoEvent& event) {
    auto card = Find(event.Cell->CardId());
    if (CanRequestBingo(card.get(), event.Cell->Index())) {
        // The instant bingo is a pattern of just this one cell; the checker isn't asked, so the
        // card needs no full line.
        Complete(std::move(card), {BingoPattern({event.Cell->Index()}, 0)});
    }
}

void DefaultBingoDetector::Complete(Ref<IBingoCard> card, BingoPatternList patterns) {
    Forget(_bingoService->CompleteAsync(std::move(card), std::move(patterns), _token), Log, _token);
}

}  // namespace Kavo::Bingo::BingoCards
