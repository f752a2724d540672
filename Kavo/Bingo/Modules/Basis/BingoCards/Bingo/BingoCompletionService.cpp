#include "Kavo/Bingo/Modules/Basis/BingoCards/Bingo/BingoCompletionService.h"

#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"

namespace Kavo::Bingo::BingoCards {

static const ClassLogger Log("BingoCompletionService");

BingoCompletionResult BingoCompletionService::Complete(IBingoCard& card, const BingoPatternList& patterns) {
    BingoCompletionResult result{
        .PreviousPatterns = {card.CompletedBingoPatterns().begin(), card.CompletedBingoPatterns().end()},
        .PreviousBingoCount = card.BingoCount(),
        .IsLastBingo = true};
    if (card.RemainingBingoCount() == 0) {
        Log->Warn(
            Text::Format("Skipped bingo completion because the card has no remaining bingos. CardId: {0}, "
                         "BingoCount: {1}, MaxBingoCount: {2}, RequestedPatternCount: {3}",
                         card.Id(), card.BingoCount(), card.MaxBingoCount(), patterns.size()));
        return result;
    }
    card.CompleteBingoPatterns(patterns);
    // Handlers of the events below may complete more patterns on this card, so the count is taken before.
    int bingoCount = card.BingoCount();
    result.CompletedBingoCount = bingoCount - result.PreviousBingoCount;
    result.IsLastBingo = card.RemainingBingoCount() == 0;
    for (int number = result.PreviousBingoCount + 1; number <= bingoCount; number++) {
        // The card has counted the bingo already: a listener that fails must not cost the player the claim.
        RunReporting([&] { _roomEventBus->Publish(Room::BingoReceivedEvent{card.Id(), number}); });
    }
    return result;
}

}  // namespace Kavo::Bingo::BingoCards
