/*
 * Answers the questions of hints and scores about path cards: which cells are one daub away from a
 * bingo, and what a chain of daubs would bring. The pattern lists that the interfaces hand in are
 * ignored, and the round's config is used instead. Daubs that are only planned are added to a copy
 * of the card's daubed cells, so asking changes nothing on the card.
 */
#include "Kavo/Bingo/Modules/Plugins/Path/PathScores.h"

namespace Kavo::Bingo::Path {

using LastChanceCannon::CellScoreKey;

std::map<int, int> PathXToGoChecker::Check(const Ref<IBingoCard>& card, const BingoPatternList&,
                                           int toGoCountForCheck) const {
    std::map<int, int> cells;
    // The result only ever holds cells with one to go, so a check for none to go gets nothing.
    if (toGoCountForCheck <= 0) {
        return cells;
    }
    const auto daubed = CellSet::DaubedOf(*card);
    for (const auto& [cell, count] : _calculator->GetOneToGoBingoCounts(_roundConfig->RoundConfig(), daubed)) {
        cells[cell] = 1;
    }
    // Adds cells that bring a bingo by way of another feature. Each open cell is tried as a chain
    // of its own, and one provider that counts a bingo is enough. A cell found above simply keeps
    // its 1.
    for (const auto& cell : card->Cells()) {
        if (!daubed.Contains(cell->Index()) && std::ranges::any_of(_contributionProviders, [&](const auto& provider) {
                return provider->GetBingoCount(card->Id(), {{card->Id(), cell->Index()}}, {card}) > 0;
            })) {
            cells[cell->Index()] = 1;
        }
    }
    return cells;
}

std::vector<OneToGoCell> PathOneToGoOpportunityChecker::CheckBingo(const IBingoCard& card,
                                                                   const BingoPatternList&) const {
    std::vector<OneToGoCell> cells;
    for (const auto& [cell, count] :
         _calculator->GetOneToGoBingoCounts(_roundConfig->RoundConfig(), CellSet::DaubedOf(card))) {
        cells.push_back({cell, count});
    }
    return cells;
}

// A chain may run over several cards, and only its cells on this card matter here.
static CellSet CellsOn(const IBingoCard& card, const DaubChain& chain) {
    CellSet cells;
    for (const auto& cell : chain) {
        if (cell.CardId == card.Id()) {
            cells.Add(cell.CellIndex);
        }
    }
    return cells;
}

int PathDaubChainBingoCalculator::CountCompleted(const DaubChain& chain, const IBingoCard& card,
                                                 const PatternsByCard&) const {
    // A chain that misses the card counts nothing. Without this, patterns that are complete but
    // not yet recorded would be credited to it.
    const auto hit = CellsOn(card, chain);
    return hit == CellSet()
               ? 0
               : static_cast<int>(
                     _completionService->GetNewlyCompletedPatternIndexes(card.Id(), CellSet::DaubedOf(card) | hit)
                         .size());
}

void PathAddsOneToGoScoreProvider::CollectCounts(const BingoCardList& cards, const ICardCell&, const PatternsByCard&,
                                                 const DaubChain& chain, std::vector<CellScoreCount>& output) const {
    // Adds up bingos, not cells: a cell that would complete two patterns counts twice.
    const auto countOneToGo = [this](CellSet daubed) {
        int sum = 0;
        for (const auto& [cell, count] : _calculator->GetOneToGoBingoCounts(_roundConfig->RoundConfig(), daubed)) {
            sum += count;
        }
        return sum;
    };
    int total = 0;
    for (const auto& card : cards) {
        if (const auto hit = CellsOn(*card, chain); hit != CellSet()) {
            const auto daubed = CellSet::DaubedOf(*card);
            // The difference is what the chain itself changes. On a way from 0 to 2 with only 0
            // daubed, hitting 2 raises the sum from 0 to 1. Hitting 1 as well completes the way,
            // and nothing is one to go any more. A card can thus lower the total of the others,
            // and only a gain is reported.
            total += countOneToGo(daubed | hit) - countOneToGo(daubed);
        }
    }
    if (total > 0) {
        output.push_back({CellScoreKey::AddsOneToGo, total});
    }
}

// Looks at the given cell alone and not at the chain. The score is the number of bingos that this
// cell would complete on its own card, and there is none if that card isn't in the list.
void PathBingoBySingleCellOneToGoScoreProvider::CollectCounts(const BingoCardList& cards, const ICardCell& cell,
                                                              const PatternsByCard&, const DaubChain&,
                                                              std::vector<CellScoreCount>& output) const {
    const auto card = std::ranges::find(cards, cell.CardId(), [](const auto& candidate) { return candidate->Id(); });
    if (card == cards.end()) {
        return;
    }
    const auto counts = _calculator->GetOneToGoBingoCounts(_roundConfig->RoundConfig(), CellSet::DaubedOf(**card));
    if (const auto count = counts.find(cell.Index()); count != counts.end()) {
        output.push_back({CellScoreKey::BingoByOneToGo, count->second});
    }
}

}  // namespace Kavo::Bingo::Path
