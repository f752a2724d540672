/*
 * Declares the pattern provider that treats all cards alike. It joins two services: one tells
 * which kind of pattern the room uses, the other turns that kind into a list of patterns.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/BingoCardsInfoProvider.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/BingoPatterns.h"

namespace Kavo::Bingo::BingoCards {

// Gives every card the patterns of the kind that the room's settings name.
class DefaultBingoPatternProvider final : public Object, public IBingoPatternProvider {
public:
    DefaultBingoPatternProvider(Ref<IBingoPatternsProvider> patternsProvider, Ref<IBingoCardsInfoProvider> infoProvider)
        : _patternsProvider(std::move(patternsProvider)), _infoProvider(std::move(infoProvider)) {}
    // The lowest of the priorities, so a provider with another priority takes over in rooms that
    // have one.
    BingoPatternProviderPriority Priority() const override { return BingoPatternProviderPriority::Default; }
    OrderedMap<int, BingoPatternList> GetPatterns(const std::vector<int>& cardIds) const override;

private:
    Ref<IBingoPatternsProvider> _patternsProvider;
    // Asked again on each call of GetPatterns, so the kind isn't stored here.
    Ref<IBingoCardsInfoProvider> _infoProvider;
};

}  // namespace Kavo::Bingo::BingoCards
