/*
 * Times the parts of a bingo show and leaves the drawing to other animators. PlayAsync brings in
 * the chest, the stamp and the rewards; ShowRemainingPatternsAsync later swaps the stamp for the
 * daubers. The two meet in the stamp animator, which finds the stamp to hide by card and bingo
 * count.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/BingoShowAnimator.h"

namespace Kavo::Bingo::BingoCards {

static const ClassLogger Log("BingoShowAnimator");

static constexpr double ShowBingoStampDelaySeconds = 0.5;
static constexpr double BingoShowDurationSeconds = 2.4;
static constexpr double AfterHideCellsDelaySeconds = 0.3;
static constexpr float ChestOpenDelaySeconds = 0.5f;

Task<> BingoShowAnimator::PlayAsync(Ref<IBingoCard> card, std::vector<SkuItemDataModel> rewards, int bingoCount,
                                    bool isLastBingo, CancellationToken token) {
    // Not awaited, so the chest's own delay of 0.5 seconds runs alongside the equal delay before
    // the stamp.
    Forget(_animationMediator->AnimateAsync(Room::BingoRewardGrantedAnimation{ChestOpenDelaySeconds}, token), Log,
           token);
    if (!co_await Quietly(Delay(ShowBingoStampDelaySeconds, token))) {
        co_return;
    }
    // The last bingo clears the cells first, so its stamp starts loading after about 0.8 seconds
    // instead of 0.5.
    if (isLastBingo) {
        Forget(_cardDeconstructionAnimator->HideCellsAsync(card, token), Log, token);
        if (!co_await Quietly(Delay(AfterHideCellsDelaySeconds, token))) {
            co_return;
        }
    }
    auto stamp = co_await _stampAnimator->InitializeBingoStamp(card, bingoCount, token);
    if (!stamp) {
        co_return;
    }
    // Not awaited, so the drops can start while the stamp is still being shown.
    Forget(_stampAnimator->ShowBingoAsync(card, stamp, bingoCount, token), Log, token);
    if (!token.IsCancelled()) {
        co_await _rewardVisualizer->VisualizeAsync(stamp, std::move(rewards), std::move(token));
    }
}

Task<> BingoShowAnimator::ShowRemainingPatternsAsync(Ref<IBingoCard> card, BingoPatternList patterns,
                                                     BingoPatternList previousPatterns, int bingoCount,
                                                     CancellationToken token) {
    if (!co_await Quietly(Delay(BingoShowDurationSeconds, token))) {
        co_return;
    }
    _patternAnimator->ShowMultiBingoPatterns(card, patterns, previousPatterns, bingoCount, token);
    // Needs the same bingo count that PlayAsync got, or the stamp isn't found.
    Forget(_stampAnimator->HideBingoAsync(std::move(card), bingoCount, token), Log, token);
}

}  // namespace Kavo::Bingo::BingoCards
