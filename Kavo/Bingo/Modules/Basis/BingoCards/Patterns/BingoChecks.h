#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/BingoPatterns.h"

namespace Kavo::Bingo::BingoCards {

class IBingoChecker {
public:
    virtual ~IBingoChecker() = default;
    // Returns the patterns that the card has newly completed, ordered by priority.
    virtual BingoPatternList CheckBingo(const IBingoCard& card, const BingoPatternList& patterns) const = 0;
};

class BingoChecker final : public Object, public IBingoChecker {
public:
    BingoPatternList CheckBingo(const IBingoCard& card, const BingoPatternList& patterns) const override;
};

// Counts the bingos that a chain of daubs wins through modifiers on its cells alone.
class IModifierBingoContributionProvider {
public:
    virtual ~IModifierBingoContributionProvider() = default;
    virtual int GetBingoCount(int cardId, const std::vector<CardCellData>& daubChain,
                              const BingoCardList& cards) const = 0;
};

class IXToGoChecker {
public:
    virtual ~IXToGoChecker() = default;
    // Returns the undaubed cells of all patterns that miss at most `toGoCountForCheck` daubs, each with the fewest
    // daubs that such a pattern misses. A cell whose daub wins through a modifier has 1.
    virtual std::map<int, int> Check(const Ref<IBingoCard>& card, const BingoPatternList& patterns,
                                     int toGoCountForCheck) const = 0;
};

class XToGoChecker final : public Object, public IXToGoChecker {
public:
    explicit XToGoChecker(std::vector<Ref<IModifierBingoContributionProvider>> contributionProviders)
        : _contributionProviders(std::move(contributionProviders)) {}
    std::map<int, int> Check(const Ref<IBingoCard>& card, const BingoPatternList& patterns,
                             int toGoCountForCheck) const override;

private:
    bool IsOneDaubBingo(const Ref<IBingoCard>& card, int cellIndex) const;

    std::vector<Ref<IModifierBingoContributionProvider>> _contributionProviders;
};

}  // namespace Kavo::Bingo::BingoCards
