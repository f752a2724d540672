#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"

namespace Kavo::Bingo::BingoCards {

class IBingoCardsFactory {
public:
    virtual ~IBingoCardsFactory() = default;
    // Creates a card with its views. The card isn't active yet.
    virtual Task<Ref<IBingoCard>> CreateAsync(BingoCardModel model, CancellationToken token) = 0;
};

}  // namespace Kavo::Bingo::BingoCards
