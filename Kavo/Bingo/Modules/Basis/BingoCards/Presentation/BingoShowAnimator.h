/*
 * Declares the director of a bingo show, which owns the order and the delays while its
 * collaborators do the visible work. A caller uses both methods for one bingo, with the same card
 * and count.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/BingoRewardVisualizer.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/IBingoShowAnimator.h"

namespace Kavo::Bingo::BingoCards {

// The sequence of a bingo: the chest opens, the stamp drops, drops fly to the room target, and after a while the
// patterns get their daubers and the stamp goes.
class BingoShowAnimator final : public Object, public IBingoShowAnimator {
public:
    BingoShowAnimator(Ref<IBingoPatternAnimator> patternAnimator, Ref<IBingoStampAnimator> stampAnimator,
                      Ref<BingoRewardVisualizer> rewardVisualizer,
                      Ref<ICardDeconstructionAnimator> cardDeconstructionAnimator,
                      Ref<Room::IBingoRoomAnimationMediator> animationMediator)
        : _patternAnimator(std::move(patternAnimator)),
          _stampAnimator(std::move(stampAnimator)),
          _rewardVisualizer(std::move(rewardVisualizer)),
          _cardDeconstructionAnimator(std::move(cardDeconstructionAnimator)),
          _animationMediator(std::move(animationMediator)) {}

    // Ends when the reward flight ends, or early if the token is cancelled or the stamp can't be
    // loaded. A last bingo also hides the cells of the card before the stamp comes.
    Task<> PlayAsync(Ref<IBingoCard> card, std::vector<SkuItemDataModel> rewards, int bingoCount, bool isLastBingo,
                     CancellationToken token) override;
    // Counts its delay of 2.4 seconds from its own call and not from the end of PlayAsync. It then
    // starts the daubers and the hiding of the stamp, and ends without waiting for either.
    Task<> ShowRemainingPatternsAsync(Ref<IBingoCard> card, BingoPatternList patterns,
                                      BingoPatternList previousPatterns, int bingoCount,
                                      CancellationToken token) override;

private:
    Ref<IBingoPatternAnimator> _patternAnimator;
    Ref<IBingoStampAnimator> _stampAnimator;
    Ref<BingoRewardVisualizer> _rewardVisualizer;
    // Used for the last bingo alone.
    Ref<ICardDeconstructionAnimator> _cardDeconstructionAnimator;
    // Carries the request to open the chest.
    Ref<Room::IBingoRoomAnimationMediator> _animationMediator;
};

}  // namespace Kavo::Bingo::BingoCards
