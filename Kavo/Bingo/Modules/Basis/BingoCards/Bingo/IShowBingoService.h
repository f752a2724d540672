#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/BingoPatterns.h"
#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"

namespace Kavo::Bingo::BingoCards {

// What one completion has to show.
struct BingoShowData {
    BingoPatternList Patterns;
    BingoPatternList PreviousPatterns;
    std::vector<SkuItemDataModel> Rewards;
    int BingoCount = 0;  // of the card, with this completion
    bool IsLastBingo = false;
};

// A step of IBingoService, too.
class IShowBingoService {
public:
    virtual ~IShowBingoService() = default;
    // Shows on one card run one after the other, and block it for taps.
    virtual Task<> ShowAsync(Ref<IBingoCard> card, BingoShowData data, CancellationToken token) = 0;
};

}  // namespace Kavo::Bingo::BingoCards
