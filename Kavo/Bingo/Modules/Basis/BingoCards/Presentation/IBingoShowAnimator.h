#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/BingoPatterns.h"
#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"

namespace Kavo::Bingo::BingoCards {

class IBingoStampView;

class IBingoShowAnimator {
public:
    virtual ~IBingoShowAnimator() = default;
    // Shows the stamp and the rewards of a bingo. With the card's last bingo its cells disappear one by one.
    virtual Task<> PlayAsync(Ref<IBingoCard> card, std::vector<SkuItemDataModel> rewards, int bingoCount,
                             bool isLastBingo, CancellationToken token) = 0;
    virtual Task<> ShowRemainingPatternsAsync(Ref<IBingoCard> card, BingoPatternList patterns,
                                              BingoPatternList previousPatterns, int bingoCount,
                                              CancellationToken token) = 0;
};

// Puts daubers with the card's bingo count on the cells of its patterns.
class IBingoPatternAnimator {
public:
    virtual ~IBingoPatternAnimator() = default;
    virtual void ShowMultiBingoPatterns(const Ref<IBingoCard>& card, const BingoPatternList& patterns,
                                        const BingoPatternList& previousPatterns, int bingoCount,
                                        const CancellationToken& token) = 0;
};

class IBingoStampAnimator {
public:
    virtual ~IBingoStampAnimator() = default;
    // Returns null if the stamp can't be loaded, or the token was cancelled.
    virtual Task<Handle<IBingoStampView>> InitializeBingoStamp(Ref<IBingoCard> card, int bingoCount,
                                                               CancellationToken token) = 0;
    virtual Task<> ShowBingoAsync(Ref<IBingoCard> card, Handle<IBingoStampView> stamp, int bingoCount,
                                  CancellationToken token) = 0;
    virtual Task<> HideBingoAsync(Ref<IBingoCard> card, int bingoCount, CancellationToken token) = 0;
};

class ICardDeconstructionAnimator {
public:
    virtual ~ICardDeconstructionAnimator() = default;
    virtual Task<> HideCellsAsync(Ref<IBingoCard> card, CancellationToken token) = 0;
};

}  // namespace Kavo::Bingo::BingoCards
