#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/BingoChecks.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"

// What a daub sets off: the cells that active bombs and candies on the daubed cell would daub, and what these cells set
// off in turn.
namespace Kavo::Bingo::LastChanceCannon {

using namespace BingoCards;

// The cells that would be daubed, in the order in which they are reached. Each is listed once, and none that is daubed
// already.
using DaubChain = std::vector<CardCellData>;
using PatternsByCard = OrderedMap<int, BingoPatternList>;
using ExperienceModifiers = std::vector<Round::ModifierExperienceDataModel>;

// Knows which cells one kind of modifier would daub.
class IModifierChainTriggerProvider {
public:
    virtual ~IModifierChainTriggerProvider() = default;
    // Returns the cell's active modifier of this kind; null if there is none.
    virtual Ref<CellModifierModel> FindChainTriggerModifier(const ICardCell& cell) const = 0;
    // Returns the cells that the server listed for the modifier.
    virtual DaubChain GetChainTargets(const CellModifierModel& modifier,
                                      const ExperienceModifiers& experience) const = 0;
};

class ModifierChainTriggerProvider : public Object, public IModifierChainTriggerProvider {
public:
    Ref<CellModifierModel> FindChainTriggerModifier(const ICardCell& cell) const override;
    DaubChain GetChainTargets(const CellModifierModel& modifier, const ExperienceModifiers& experience) const override;

protected:
    explicit ModifierChainTriggerProvider(ModifierType type) : _type(type) {}

private:
    ModifierType _type;
};

class BombModifierChainTriggerProvider final : public ModifierChainTriggerProvider {
public:
    BombModifierChainTriggerProvider() : ModifierChainTriggerProvider(ModifierType::Bomb) {}
};

class CandyModifierChainTriggerProvider final : public ModifierChainTriggerProvider {
public:
    CandyModifierChainTriggerProvider() : ModifierChainTriggerProvider(ModifierType::Candy) {}
};

class IDaubChainCalculator {
public:
    virtual ~IDaubChainCalculator() = default;
    // The starting cells themselves come first.
    virtual DaubChain CalculateDaubedCells(const BingoCardList& cards, const std::vector<Ref<ICardCell>>& startingCells,
                                           const ExperienceModifiers& experience) const = 0;
};

class DaubChainCalculator final : public Object, public IDaubChainCalculator {
public:
    explicit DaubChainCalculator(std::vector<Ref<IModifierChainTriggerProvider>> chainTriggerProviders)
        : _chainTriggerProviders(std::move(chainTriggerProviders)) {}
    DaubChain CalculateDaubedCells(const BingoCardList& cards, const std::vector<Ref<ICardCell>>& startingCells,
                                   const ExperienceModifiers& experience) const override;

private:
    DaubChain TargetsOf(const ICardCell& cell, const ExperienceModifiers& experience) const;

    std::vector<Ref<IModifierChainTriggerProvider>> _chainTriggerProviders;
};

class IDaubChainBingoCalculator {
public:
    virtual ~IDaubChainBingoCalculator() = default;
    // Returns the number of bingos by card id, without cards that win none. A cell that completes a row and a column
    // counts twice.
    virtual OrderedMap<int, int> CalculateBingosByCard(const DaubChain& chain, const BingoCardList& cards,
                                                       const PatternsByCard& patterns) const = 0;
    int CalculateBingosFromChain(const DaubChain& chain, const BingoCardList& cards,
                                 const PatternsByCard& patterns) const;
};

// Adds up the bingos that the chain completes, which derived classes count, and those that modifiers add.
class DaubChainBingoCalculatorBase : public Object, public IDaubChainBingoCalculator {
public:
    explicit DaubChainBingoCalculatorBase(std::vector<Ref<IModifierBingoContributionProvider>> contributionProviders)
        : _contributionProviders(std::move(contributionProviders)) {}
    OrderedMap<int, int> CalculateBingosByCard(const DaubChain& chain, const BingoCardList& cards,
                                               const PatternsByCard& patterns) const final;

private:
    virtual int CountCompleted(const DaubChain& chain, const IBingoCard& card,
                               const PatternsByCard& patterns) const = 0;

    std::vector<Ref<IModifierBingoContributionProvider>> _contributionProviders;
};

class DaubChainBingoCalculator final : public DaubChainBingoCalculatorBase {
public:
    using DaubChainBingoCalculatorBase::DaubChainBingoCalculatorBase;

private:
    int CountCompleted(const DaubChain& chain, const IBingoCard& card, const PatternsByCard& patterns) const override;
};

// A cell whose daub would complete patterns, and how many it would complete.
struct OneToGoCell {
    int CellIndex = 0;
    int BingoCount = 0;
    bool operator==(const OneToGoCell&) const = default;
};

class IBingoOneToGoOpportunityChecker {
public:
    virtual ~IBingoOneToGoOpportunityChecker() = default;
    virtual std::vector<OneToGoCell> CheckBingo(const IBingoCard& card, const BingoPatternList& patterns) const = 0;
};

class BingoOneToGoOpportunityChecker final : public Object, public IBingoOneToGoOpportunityChecker {
public:
    std::vector<OneToGoCell> CheckBingo(const IBingoCard& card, const BingoPatternList& patterns) const override;
};

// Returns null for a cell that is daubed, or that these cards don't have.
const ICardCell* FindOpenCell(const BingoCardList& cards, CardCellData data);

// The daubed cells of a card. A shot is planned over thousands of look-ups, for which a set of indexes is too slow.
class DaubedCells {
public:
    explicit DaubedCells(const IBingoCard& card);
    bool Contains(int index) const {
        auto i = static_cast<std::size_t>(index);
        return i < _isDaubed.size() && _isDaubed[i];
    }
    void Add(int index) { _isDaubed.at(static_cast<std::size_t>(index)) = true; }
    bool ContainsAll(const BingoPattern& pattern) const;
    // Returns the cell that the pattern lacks; nothing if it lacks none, or more than one.
    std::optional<int> OnlyMissingIndex(const BingoPattern& pattern) const;

private:
    std::vector<bool> _isDaubed;
};

// Returns the card's daubed cells together with those of the chain; nothing if the chain has no cell on the card.
std::optional<DaubedCells> DaubedWith(const DaubChain& chain, const IBingoCard& card);

}  // namespace Kavo::Bingo::LastChanceCannon
