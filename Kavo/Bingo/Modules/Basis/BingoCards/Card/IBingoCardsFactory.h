#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"

namespace Kavo::Bingo::BingoCards {

class IBingoCardsFactory {
public:
    virtual ~IBingoCardsFactory() = default;
    // A card with its views, not active yet.
    virtual Task<Ref<IBingoCard>> CreateAsync(BingoCardModel model, CancellationToken token) = 0;
};

}  // namespace Kavo::Bingo::BingoCards
