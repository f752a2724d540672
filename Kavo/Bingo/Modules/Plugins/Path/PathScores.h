/*
 * Answers, for rooms with paths, the questions that are otherwise asked about rows: which cells
 * would win next, how much a chain of daubs completes and how a cell scores. The checkers and the
 * score providers work from the round's configuration and a calculator, while the chain calculator
 * fills in one counting step of its base class with the help of a completion service. All of these
 * are handed over on construction, and the answering methods are const, so no call replaces them.
 */
#pragma once

#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/CellScores.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathRoundConfigService.h"

// In a room with paths, these classes answer what others ask about rows. The patterns that they are given are empty
// here.
namespace Kavo::Bingo::Path {

using namespace BingoCards;
using LastChanceCannon::CellScoreCount;
using LastChanceCannon::DaubChain;
using LastChanceCannon::OneToGoCell;
using LastChanceCannon::PatternsByCard;

using ContributionProviders = std::vector<Ref<IModifierBingoContributionProvider>>;

// Finds only the cells that would win at once, however many missing daubs it is asked for.
class PathXToGoChecker final : public Object, public IXToGoChecker {
public:
    PathXToGoChecker(Ref<PathRoundConfigService> roundConfig, Ref<PathBingoCalculator> calculator,
                     ContributionProviders contributionProviders)
        : _roundConfig(std::move(roundConfig)),
          _calculator(std::move(calculator)),
          _contributionProviders(std::move(contributionProviders)) {}
    // Callers must not read a missing cell as being further away than toGoCountForCheck, because
    // asking for 3 gives no more than asking for 1.
    std::map<int, int> Check(const Ref<IBingoCard>& card, const BingoPatternList& patterns,
                             int toGoCountForCheck) const override;

private:
    Ref<PathRoundConfigService> _roundConfig;
    Ref<PathBingoCalculator> _calculator;
    // Only this checker and the chain calculator are given contribution providers. The other
    // classes here have none of their own.
    ContributionProviders _contributionProviders;
};

// Looks at a single card and returns its cells as a list, where PathXToGoChecker returns a map.
class PathOneToGoOpportunityChecker final : public Object, public LastChanceCannon::IBingoOneToGoOpportunityChecker {
public:
    PathOneToGoOpportunityChecker(Ref<PathRoundConfigService> roundConfig, Ref<PathBingoCalculator> calculator)
        : _roundConfig(std::move(roundConfig)), _calculator(std::move(calculator)) {}
    std::vector<OneToGoCell> CheckBingo(const IBingoCard& card, const BingoPatternList& patterns) const override;

private:
    Ref<PathRoundConfigService> _roundConfig;
    Ref<PathBingoCalculator> _calculator;
};

class PathDaubChainBingoCalculator final : public LastChanceCannon::DaubChainBingoCalculatorBase {
public:
    // The providers go straight to the base class, which is why only the completion service is
    // kept here.
    PathDaubChainBingoCalculator(ContributionProviders contributionProviders,
                                 Ref<PathCompletionService> completionService)
        : DaubChainBingoCalculatorBase(std::move(contributionProviders)),
          _completionService(std::move(completionService)) {}

private:
    // Private because it is a step for the base class to call. The chain is passed in as const, so
    // the count has to be made without changing it.
    int CountCompleted(const DaubChain& chain, const IBingoCard& card, const PatternsByCard& patterns) const override;

    Ref<PathCompletionService> _completionService;
};

// Counts how many more chances to complete a path by a single daub there are after the chain than before it.
class PathAddsOneToGoScoreProvider final : public Object, public LastChanceCannon::ICellScoreProvider {
public:
    PathAddsOneToGoScoreProvider(Ref<PathRoundConfigService> roundConfig, Ref<PathBingoCalculator> calculator)
        : _roundConfig(std::move(roundConfig)), _calculator(std::move(calculator)) {}
    // This name and the one below are shorter than their class names, so a search for the class
    // won't find a place that uses the string.
    const char* Name() const override { return "PathAddsOneToGo"; }
    void CollectCounts(const BingoCardList& cards, const ICardCell& cell, const PatternsByCard& patterns,
                       const DaubChain& chain, std::vector<CellScoreCount>& output) const override;

private:
    Ref<PathRoundConfigService> _roundConfig;
    Ref<PathBingoCalculator> _calculator;
};

// Counts the paths that lack only this cell.
class PathBingoBySingleCellOneToGoScoreProvider final : public Object, public LastChanceCannon::ICellScoreProvider {
public:
    PathBingoBySingleCellOneToGoScoreProvider(Ref<PathRoundConfigService> roundConfig,
                                              Ref<PathBingoCalculator> calculator)
        : _roundConfig(std::move(roundConfig)), _calculator(std::move(calculator)) {}
    const char* Name() const override { return "PathBingoByOneToGo"; }
    // There is no return value, so the counts can reach the caller only through output.
    void CollectCounts(const BingoCardList& cards, const ICardCell& cell, const PatternsByCard& patterns,
                       const DaubChain& chain, std::vector<CellScoreCount>& output) const override;

private:
    Ref<PathRoundConfigService> _roundConfig;
    Ref<PathBingoCalculator> _calculator;
};

}  // namespace Kavo::Bingo::Path
