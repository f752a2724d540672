#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/CellScores.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::LastChanceCannon {

using testing::ElementsAre;

TEST(CellScoresTests, AHitCountsWhatItsChainWins) {
    TestGame game;
    // A bomb at 4 daubs 9 on this card, a cell of the other card, and two that don't exist.
    auto bomb = std::make_shared<CellModifierModel>(CellModifierModel{4, ModifierType::Bomb, 7, CellModState::Active});
    BingoCardList cards{MakeTestCard(1, 1, {0, 1, 2, 3, 5, 6, 7, 8}, {bomb}), MakeTestCard(2, 3, {10, 11, 12, 13})};
    ExperienceModifiers experience{{.ExperienceId = 7,
                                    .Details = {.Targets = std::vector<Round::TargetDataModel>{
                                                    {1, 9}, {1, 9}, {2, 14}, {2, 99}, {8, 0}, {1, 0}}}}};
    BingoPatternsProvider provider;
    auto classic = provider.GetPatternsById({BingoPatternDtoType::Classic});
    PatternsByCard patterns{{1, classic}, {2, classic}};

    DaubChainCalculator chains({Make<BombModifierChainTriggerProvider>(), Make<CandyModifierChainTriggerProvider>()});
    EXPECT_THAT(chains.CalculateDaubedCells(cards, {cards[0]->Cells()[4]}, experience),
                ElementsAre(CardCellData{1, 4}, CardCellData{1, 9}, CardCellData{2, 14}));

    auto bingos = Make<DaubChainBingoCalculator>(std::vector<Ref<IModifierBingoContributionProvider>>());
    CellScoresCalculator scores(Make<DaubChainCalculator>(std::vector<Ref<IModifierChainTriggerProvider>>{
                                    Make<BombModifierChainTriggerProvider>()}),
                                bingos,
                                {Make<AddsOneToGoScoreProvider>(), Make<BingoByChainReactionScoreProvider>(bingos),
                                 Make<BingoBySingleCellOneToGoScoreProvider>()});
    Annalo::CapturedLog log;
    auto weights = CellScoresMap::Map({{"INCREASE_1TG", 10}, {"UNHEARD_OF", 5}});
    EXPECT_EQ(log.Lines().size(), 1u);
    auto scored = scores.GetScoredCells(cards, patterns, experience, weights, CellScoresMap::Map({}));

    ASSERT_EQ(scored.at(1).size(), 17u);
    const auto& hit = scored.at(1).front();
    EXPECT_EQ(hit.CellIndex, 4);
    EXPECT_EQ(hit.BingoCount, 1) << "Three bingos, but the card can win only one.";
    EXPECT_EQ(hit.NoBingoScore, 0);
    EXPECT_TRUE(hit.NoBingoScoreSources.empty());
    EXPECT_EQ(scored.at(2).size(), 21u);

    EXPECT_THAT(BingoOneToGoOpportunityChecker().CheckBingo(*cards[0], classic),
                ElementsAre(OneToGoCell{4, 1}, OneToGoCell{9, 1}));
    for (const auto& card : cards) {
        card->Dispose();
    }
}

}  // namespace Kavo::Bingo::LastChanceCannon
