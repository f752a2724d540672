/*
 * Tests how the cannon's target calculator chooses cells so that the number of bingos meets one of
 * the shot's outcomes. The fixture builds cards with a partly daubed first row and wires up the
 * chain, bingo and score calculators, with bombs as the only chain trigger and one-to-go as the
 * only score. Each test adds its cards first and then calls Aim, which turns a list of bingo
 * counts into the outcomes of a shot and keeps using the fixture's calculator.
 */
#include <gmock/gmock.h>

#include <ranges>

#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/LastChanceCannonTargetCalculator.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::LastChanceCannon {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class CannonTargetingTests : public testing::Test {
protected:
    ~CannonTargetingTests() override {
        // Runs also when a failed ASSERT has left the test early, so the cards are disposed in
        // that case too.
        for (const auto& card : _cards) {
            card->Dispose();
        }
    }
    // Adds a card whose first row is daubed, except for these cells.
    void AddCard(const std::vector<int>& missing, std::vector<Ref<CellModifierModel>> modifiers = {}) {
        std::vector<int> daubed{0, 1, 2, 3, 4};
        // With {1, 2} missing, cells 0, 3 and 4 are daubed.
        std::erase_if(daubed, [&](int cell) { return std::ranges::find(missing, cell) != missing.end(); });
        // Ids count up from 1 in the order of the calls, so the first target belongs to card 1.
        // The expectations below rely on this.
        const int id = static_cast<int>(_cards.size()) + 1;
        _cards.push_back(MakeTestCard(id, 3, daubed, std::move(modifiers)));
        _patterns.emplace(id, BingoPatternsProvider().GetPatternsById({BingoPatternDtoType::Classic}));
    }
    static Ref<LastChanceCannonTargetCalculator> MakeCalculator() {
        Ref<IDaubChainCalculator> chains = Make<DaubChainCalculator>(
            std::vector<Ref<IModifierChainTriggerProvider>>{Make<BombModifierChainTriggerProvider>()});
        Ref<IDaubChainBingoCalculator> bingos =
            Make<DaubChainBingoCalculator>(std::vector<Ref<IModifierBingoContributionProvider>>());
        return Make<LastChanceCannonTargetCalculator>(
            Make<CellScoresCalculator>(chains, bingos,
                                       std::vector<Ref<ICellScoreProvider>>{Make<AddsOneToGoScoreProvider>()}),
            chains, bingos);
    }
    CannonShotResult Aim(std::vector<int> uniqueBingos) {
        // One-to-go weighs the same with and without a bingo, so the kind of outcome doesn't
        // change which cells score well.
        Round::CannonShotDataModel shot{
            .Experiencies = {.Bingo = {{"INCREASE_1TG", 1}}, .NoBingo = {{"INCREASE_1TG", 1}}}};
        for (int count : uniqueBingos) {
            shot.Outcomes.push_back({.UniqueBingoCount = count});
        }
        return _calculator->GetTargets(_cards, shot, 0, _patterns, _experience);
    }

    // Declared first, so that it is constructed before the calculator and the cards and destroyed
    // after them.
    TestGame _game;
    BingoCardList _cards;
    PatternsByCard _patterns;
    ExperienceModifiers _experience;
    Ref<LastChanceCannonTargetCalculator> _calculator = MakeCalculator();
};

TEST_F(CannonTargetingTests, TheFirstOutcomeThatCanBeMetIsTaken) {
    AddCard({3});
    AddCard({1, 2});
    AddCard({4});
    // Cards 1 and 3 each lack one cell, while card 2 lacks two and can't win with one daub. The
    // order of the outcomes decides, not their size: {1, 2} stops at one bingo though two are
    // possible, and {0, 1} makes the cannon avoid both winning cells.
    struct {
        std::vector<int> Outcomes;
        int Index;
        std::size_t WinningCards;
    } cases[]{
        {{3, 2, 0}, 1, 2},  // only two can win
        {{1, 2}, 0, 1},
        {{0, 1}, 0, 0},
        {{4}, 0, 2},  // the last outcome is reduced to what can be won
    };
    for (const auto& [outcomes, index, winningCards] : cases) {
        SCOPED_TRACE(testing::PrintToString(outcomes));
        const auto result = Aim(outcomes);
        EXPECT_EQ(result.SelectedOutcomeIndex, index);
        EXPECT_EQ(result.UsedBingoScores, winningCards > 0);
        ASSERT_THAT(result.Targets, SizeIs(3));
        // Each comparison is true if the shot hits the one missing cell of that card, so the sum
        // is the number of winning cards.
        const auto won = (result.Targets[0] == CardCellData{1, 3}) + (result.Targets[2] == CardCellData{3, 4});
        EXPECT_EQ(won, winningCards);
        EXPECT_THAT(result.Targets[1].CellIndex, testing::AnyOf(1, 2)) << "That leaves one to go.";
    }
    // Both calls to Aim use a calculator that hasn't aimed before. Equal targets therefore show
    // that a new one starts from the same state.
    auto first = MakeCalculator();
    std::swap(first, _calculator);
    const auto targets = Aim({1}).Targets;
    _calculator = MakeCalculator();
    EXPECT_EQ(Aim({1}).Targets, targets) << "A visit always has the same chances.";
}

TEST_F(CannonTargetingTests, WithoutAnOutcomeEachCardGetsItsBestCell) {
    const Annalo::CapturedLog log;
    AddCard({3});
    std::vector<int> all;
    std::ranges::copy(std::views::iota(0, 25), std::back_inserter(all));
    // All 25 cells are daubed, so this card has no cell left to aim at.
    _cards.push_back(MakeTestCard(2, 3, all));
    _patterns.emplace(2, _patterns.at(1));
    EXPECT_THAT(Aim({}).Targets, ElementsAre(CardCellData{1, 3})) << "The other card is full.";
    EXPECT_THAT(log.Lines(), SizeIs(1));
    // Without cards the targets are empty, although the shot has an outcome.
    const auto none = MakeCalculator()->GetTargets({}, {.Outcomes = {{1, 0}}}, 0, {}, {});
    EXPECT_THAT(none.Targets, IsEmpty());
}

// The bombs on two cards win the same bingo as a daub on the third card. So no choice of cells wins two, however many
// cells there are.
TEST_F(CannonTargetingTests, WhatNothingMeetsIsGivenUpSoon) {
    // The shared id links the modifier on the card to its experience entry. The details there name
    // cell 4 of card 3, the one cell that card lacks in its first row.
    auto bomb = [&](int id) {
        _experience.push_back({.ExperienceId = id, .Details = MakeTestDetails({{3, 4}})});
        return std::make_shared<CellModifierModel>(CellModifierModel{10, ModifierType::Bomb, id, CellModState::Active});
    };
    AddCard({0, 1, 2, 3, 4}, {bomb(1)});
    AddCard({0, 1, 2, 3, 4}, {bomb(2)});
    AddCard({4});
    for (int i = 0; i < 4; i++) {
        AddCard({0, 1, 2, 3, 4});
    }
    // With some twenty open cells on each of seven cards there are over a billion combinations (20
    // to the power of 7 is 1.28 billion), too many to try before the outcome of two is given up.
    // The cards that can't win still get a target.
    const auto result = Aim({2, 1});
    EXPECT_EQ(result.SelectedOutcomeIndex, 1);
    EXPECT_THAT(result.Targets, SizeIs(7));
}

}  // namespace Kavo::Bingo::LastChanceCannon
