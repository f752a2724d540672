/*
 * Rates each undaubed cell by what a shot at it would bring. GetScoredCells works out the chain of
 * daubs that the cell sets off and the bingos that follow, then asks each score provider to turn
 * the chain into counts by key. The counts are multiplied by two sets of weights, one for shots
 * with a bingo and one for shots without, which CellScoresMap::Map builds from the server's data.
 * The providers know nothing of the weights.
 */
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/CellScores.h"

namespace Kavo::Bingo::LastChanceCannon {

CellScoresMap CellScoresMap::Map(const std::vector<Round::CannonExperienceSlotDataModel>& serverScores) {
    // GachaModifier, BingoByChainReaction and BingoByOneToGo, which providers below report, have
    // no server name here, so Map sets no weight for them.
    static const std::unordered_map<std::string, CellScoreKey> keys{
        {"INCREASE_1TG", CellScoreKey::AddsOneToGo},
        {"CHARACTER_1TG", CellScoreKey::CharacterChargeOneBefore},
        {"CHARACTER_COMPLETE", CellScoreKey::CharacterChargeComplete},
    };
    CellScoresMap map;
    for (const auto& score : serverScores) {
        auto type = score.ExperienceType.value_or("");
        if (auto key = keys.find(type); key != keys.end()) {
            // If a type occurs twice, the later entry replaces the earlier one.
            map._weights[key->second] = score.Scores;
        } else {
            // An unknown type is reported and skipped, and the other entries still count.
            ErrorHandler::Report(Errors::Bingo::LastChanceCannon::UnknownExperienceTypeWarning,
                                 "Unrecognized cannon experience type: " + type);
        }
    }
    return map;
}

ScoredCells CellScoresCalculator::GetScoredCells(const BingoCardList& cards, const PatternsByCard& patterns,
                                                 const ExperienceModifiers& experience,
                                                 const CellScoresMap& bingoScores, const CellScoresMap& noBingoScores) {
    ScoredCells scored;
    for (const auto& card : cards) {
        // Creates the card's entry before any cell is looked at, so a fully daubed card appears
        // with an empty list instead of being absent.
        auto& models = scored[card->Id()];
        for (const auto& cell : card->Cells()) {
            if (IsDaubed(*cell)) {
                continue;
            }
            auto chain = _daubChainCalculator->CalculateDaubedCells(cards, {cell}, experience);
            // The count is capped by what the card can still win: if the chain yields 3 bingos and
            // the card has 2 left, it is 2.
            CellScoreModel model{
                .CardId = card->Id(),
                .CellIndex = cell->Index(),
                .BingoCount = std::min(_daubChainBingoCalculator->CalculateBingosFromChain(chain, cards, patterns),
                                       card->RemainingBingoCount())};
            for (const auto& provider : _scoreProviders) {
                // The buffer is a member reused for all providers, and they append to it. Without
                // clearing, one provider's counts would be credited to the next.
                _counts.clear();
                provider->CollectCounts(cards, *cell, patterns, chain, _counts);
                // A count of 2 with weight 5 adds 10 to the score and is noted under the
                // provider's name; a sum of 0 is not noted. The note is assigned, not added, so
                // providers need distinct names to keep their own notes.
                auto add = [&](const CellScoresMap& weights, int& score, std::map<std::string, int>& sources) {
                    int sum = 0;
                    for (const auto& count : _counts) {
                        sum += weights.Get(count.Key) * count.Count;
                    }
                    score += sum;
                    if (sum != 0) {
                        sources[provider->Name()] = sum;
                    }
                };
                add(bingoScores, model.Score, model.ScoreSources);
                add(noBingoScores, model.NoBingoScore, model.NoBingoScoreSources);
            }
            models.push_back(std::move(model));
        }
    }
    return scored;
}

// Drops zero and negative counts, so providers can pass on a plain difference.
static void Append(std::vector<CellScoreCount>& output, CellScoreKey key, int count) {
    if (count > 0) {
        output.push_back({key, count});
    }
}

static int CountOneToGo(const IBingoCard& card, const BingoPatternList& patterns, const DaubedCells& daubed) {
    return static_cast<int>(std::ranges::count_if(patterns, [&](const auto& pattern) {
        return daubed.OnlyMissingIndex(pattern) && !card.CompletedBingoPatterns().contains(pattern);
    }));
}

void AddsOneToGoScoreProvider::CollectCounts(const BingoCardList& cards, const ICardCell&,
                                             const PatternsByCard& patterns, const DaubChain& chain,
                                             std::vector<CellScoreCount>& output) const {
    int total = 0;
    for (const auto& card : cards) {
        if (auto daubed = DaubedWith(chain, *card)) {
            // Each card that the chain daubs needs an entry in patterns, because at() throws
            // without one.
            const auto& all = patterns.at(card->Id());
            // Compares the card after the chain with the card as it is. If one pattern becomes
            // one-to-go while another is completed, that is 1 - 1 = 0. The total runs over all
            // cards, so a loss on one can cancel a gain on another.
            total += CountOneToGo(*card, all, *daubed) - CountOneToGo(*card, all, DaubedCells(*card));
        }
    }
    Append(output, CellScoreKey::AddsOneToGo, total);
}

void GachaPowerUpScoreProvider::CollectCounts(const BingoCardList& cards, const ICardCell&, const PatternsByCard&,
                                              const DaubChain& chain, std::vector<CellScoreCount>& output) const {
    auto count = std::ranges::count_if(chain, [&](const auto& data) {
        // Links without an open cell are passed over, so a modifier on a cell that is already
        // daubed isn't counted.
        const auto* cell = FindOpenCell(cards, data);
        return cell && cell->IsModifierActive(ModifierType::Gacha);
    });
    Append(output, CellScoreKey::GachaModifier, static_cast<int>(count));
}

void BingoByChainReactionScoreProvider::CollectCounts(const BingoCardList& cards, const ICardCell& cell,
                                                      const PatternsByCard& patterns, const DaubChain& chain,
                                                      std::vector<CellScoreCount>& output) const {
    // A chain of one link is just the cell itself, and the difference below would be 0.
    if (chain.size() <= 1) {
        return;
    }
    // Measures what the chain adds beyond the cell's own daub: if the whole chain wins 3 bingos
    // and the cell alone wins 1, the count is 2.
    DaubChain alone{{cell.CardId(), cell.Index()}};
    Append(output, CellScoreKey::BingoByChainReaction,
           _daubChainBingoCalculator->CalculateBingosFromChain(chain, cards, patterns) -
               _daubChainBingoCalculator->CalculateBingosFromChain(alone, cards, patterns));
}

void BingoBySingleCellOneToGoScoreProvider::CollectCounts(const BingoCardList& cards, const ICardCell& cell,
                                                          const PatternsByCard& patterns, const DaubChain&,
                                                          std::vector<CellScoreCount>& output) const {
    auto card = std::ranges::find_if(cards, [&](const auto& candidate) { return candidate->Id() == cell.CardId(); });
    if (card == cards.end()) {
        return;
    }
    // Looks at the card before the shot and ignores the chain, so only the cell's own daub counts.
    DaubedCells daubed(**card);
    Append(output, CellScoreKey::BingoByOneToGo,
           static_cast<int>(std::ranges::count_if(patterns.at(cell.CardId()), [&](const auto& pattern) {
               // If a row and a column both lack only cell 7, cell 7 gets 2 and cell 8 gets 0.
               return daubed.OnlyMissingIndex(pattern) == cell.Index() &&
                      !(*card)->CompletedBingoPatterns().contains(pattern);
           })));
}

}  // namespace Kavo::Bingo::LastChanceCannon
