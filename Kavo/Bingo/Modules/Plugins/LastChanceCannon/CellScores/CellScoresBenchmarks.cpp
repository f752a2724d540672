#include <benchmark/benchmark.h>

#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/CellScores.h"
#include "Kavo/Bingo/Testing/TestCards.h"

namespace Kavo::Bingo::LastChanceCannon {
namespace {

// Four cards in the middle of a round, with a bomb and a candy on each that set each other off.
void ScoreTheCellsOfFourCards(benchmark::State& state) {
    FrameLoop loop;
    auto world = Make<Scene>(loop);
    BingoCardList cards;
    PatternsByCard patterns;
    ExperienceModifiers experience;
    for (int id = 0; id < 4; id++) {
        auto on = [&](int index, ModifierType type) {
            experience.push_back({.ExperienceId = static_cast<int>(experience.size()),
                                  .Details = MakeTestDetails({{id, index + 1}, {id, 18}, {3 - id, 3}})});
            return std::make_shared<CellModifierModel>(
                CellModifierModel{index, type, experience.back().ExperienceId, CellModState::Active});
        };
        cards.push_back(
            MakeTestCard(id, 3, {0, 6, 8, 12, 14, 20, 23}, {on(2, ModifierType::Bomb), on(3, ModifierType::Candy)}));
        patterns.emplace(id, BingoPatternsProvider().GetPatternsById({BingoPatternDtoType::Classic}));
    }
    auto bingos = Make<DaubChainBingoCalculator>(std::vector<Ref<IModifierBingoContributionProvider>>());
    CellScoresCalculator scores(
        Make<DaubChainCalculator>(std::vector<Ref<IModifierChainTriggerProvider>>{
            Make<BombModifierChainTriggerProvider>(), Make<CandyModifierChainTriggerProvider>()}),
        bingos,
        {Make<AddsOneToGoScoreProvider>(), Make<GachaPowerUpScoreProvider>(),
         Make<BingoByChainReactionScoreProvider>(bingos), Make<BingoBySingleCellOneToGoScoreProvider>()});
    auto weights = CellScoresMap::Map({{"INCREASE_1TG", 10}});
    for (auto _ : state) {
        benchmark::DoNotOptimize(scores.GetScoredCells(cards, patterns, experience, weights, weights));
    }
    for (const auto& card : cards) {
        card->Dispose();
    }
    world->Dispose();
}
BENCHMARK(ScoreTheCellsOfFourCards)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Kavo::Bingo::LastChanceCannon
