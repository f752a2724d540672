#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/BingoPatterns.h"
#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"

namespace Kavo::Bingo::BingoCards {

// What to show when a card has won bingos.
struct BingoShowData {
    BingoPatternList Patterns;
    BingoPatternList PreviousPatterns;
    std::vector<SkuItemDataModel> Rewards;
    int BingoCount = 0;  // of the card, the new ones included
    bool IsLastBingo = false;
};

// A step of IBingoService: this only shows bingos that a card has won already.
class IShowBingoService {
public:
    virtual ~IShowBingoService() = default;
    // The shows of one card run one after the other, and block the card for taps.
    virtual Task<> ShowAsync(Ref<IBingoCard> card, BingoShowData data, CancellationToken token) = 0;
};

}  // namespace Kavo::Bingo::BingoCards
