/*
 * Takes bingos from the record on the card to the show and the claim. CompleteAsync puts a hold on
 * the end of the round around the whole work, and CompleteAndShowAsync does the steps in order.
 * RewardsOf may fail without stopping them, since its errors are caught and logged there.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Bingo/BingoService.h"

#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Bingo::BingoCards {

static const ClassLogger Log("BingoService");

Task<> BingoService::CompleteAsync(Ref<IBingoCard> card, BingoPatternList patterns, CancellationToken token) {
    // Holds back the end of the round before any bingo is announced, and until the showing has ended, even by a
    // failure. Leaving the room releases it at once.
    CompletionSource<> shown;
    Forget(Quietly(_roundEndTaskAwaiter->AddTask(Attached(shown.Task(), token))));
    // Settled keeps a failure in the outcome, so the hold is released first and only then does
    // Rethrow pass the failure to the caller.
    auto outcome = co_await Settled(CompleteAndShowAsync(std::move(card), std::move(patterns), std::move(token)));
    shown.TryComplete();
    outcome.Rethrow();
}

Task<> BingoService::CompleteAndShowAsync(Ref<IBingoCard> card, BingoPatternList patterns, CancellationToken token) {
    auto result = _completionService->Complete(*card, patterns);
    // Zero if the card had no bingos left or the patterns added none; then nothing is shown or
    // claimed.
    if (result.CompletedBingoCount == 0) {
        co_return;
    }
    // The card has counted the bingos, so they are shown and claimed even if their rewards can't be found.
    std::vector<SkuItemDataModel> rewards;
    try {
        // A card that had 1 bingo and wins 2 more gets the rewards of bingos 2 and 3.
        rewards = RewardsOf(result.PreviousBingoCount + 1, result.CompletedBingoCount);
    } catch (...) {
        Log->Error("The rewards of a bingo are unknown; it is shown without them.", std::current_exception());
    }
    // Awaited only after the claim is published, so the claim doesn't wait for the show to end.
    // The card is copied, not moved, because its id is needed below.
    auto showing = _showBingoService->ShowAsync(card,
                                                {.Patterns = std::move(patterns),
                                                 .PreviousPatterns = std::move(result.PreviousPatterns),
                                                 .Rewards = std::move(rewards),
                                                 .BingoCount = result.PreviousBingoCount + result.CompletedBingoCount,
                                                 .IsLastBingo = result.IsLastBingo},
                                                std::move(token));
    _roomEventBus->Publish(Room::BingoRequestedEvent{card->Id(), result.CompletedBingoCount});
    co_await std::move(showing);
}

std::vector<SkuItemDataModel> BingoService::RewardsOf(int firstBingoNumber, int count) const {
    auto mode = _roundModesService->GetSelectedMode();
    if (!mode) {
        throw InvalidOperationError("The room has no selected mode.");
    }
    // Summed in 64 bits per SKU, so adding up several int amounts doesn't wrap.
    OrderedMap<SkuId, std::int64_t> amounts;
    for (int number = firstBingoNumber; number < firstBingoNumber + count; number++) {
        for (const auto& item : _bingoRewardsService->GetRewards(_roomProgressService->RoundRoomNumber(), number)) {
            amounts[SkuExtensions::GetSkuId(item)] += SkuExtensions::GetAmount(item);
        }
    }
    std::vector<SkuItemDataModel> rewards;
    for (const auto& [skuId, amount] : amounts) {
        // A product that doesn't fit an int fails here instead of wrapping, and the bingo is then
        // shown without rewards.
        rewards.push_back(SkuExtensions::Create(skuId, Narrow<int>(amount * mode->GetMultiplier(skuId))));
    }
    return rewards;
}

}  // namespace Kavo::Bingo::BingoCards
