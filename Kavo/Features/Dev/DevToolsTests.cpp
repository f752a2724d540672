/*
 * Checks small helpers of the developer tools by their results: the frame rate and its text, the
 * build label, and what two cheat tabs produce for a round summary and a cannon shot. The tests
 * call static functions and a plain sampler directly, so each stands alone and needs no order.
 */
#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/Cheats/CannonCheatsTabHandler.h"
#include "Kavo/Features/Dev/BuildEnvironmentOverlay.h"
#include "Kavo/Features/Dev/PerformanceInfo/PerformanceInfoView.h"
#include "Kavo/Features/RoundSummary/Cheats/SummaryCheatsTabHandler.h"

namespace Kavo::Features::Dev {

using testing::HasSubstr;

TEST(DevToolsTests, TheRateIsThatOfATenthOfASecond) {
    FpsSampler sampler;
    // Five frames take 0.0875 seconds, too short for an answer. The sixth makes it 0.105, and 6 /
    // 0.105 is 57.1, so 57.
    for (int frame = 0; frame < 5; frame++) {
        EXPECT_FALSE(sampler.Add(0.0175));
    }
    EXPECT_EQ(sampler.Add(0.0175), 57);
    // The sampler has begun again from zero: 0.05 seconds give no answer yet, and 2 frames in 0.1
    // seconds give 20. Time left over from before would make the first of these calls answer.
    EXPECT_FALSE(sampler.Add(0.05));
    EXPECT_EQ(sampler.Add(0.05), 20);
    // Tests both sides of each limit: 55 is the lowest green rate and 30 the lowest yellow one.
    for (const auto& [rate, colour] : std::initializer_list<std::pair<int, const char*>>{
             {55, "#00FF00"}, {54, "#FFEB04"}, {30, "#FFEB04"}, {29, "#FF0000"}}) {
        EXPECT_THAT(PerformanceInfoView::Describe(rate), HasSubstr(colour)) << rate;
    }
}

TEST(DevToolsTests, CountersAreShort) {
    // 999 is the highest count written in full. The reserved 1,288,490,189 bytes are 1.2 times
    // 2^30, and zero used bytes show as N/A.
    const auto shown = PerformanceInfoView::Describe(
        {.Drawn = DrawCounts{.Batches = 999, .DrawCalls = 1000, .Triangles = 12'345}, .Memory = {0, 1'288'490'189}});
    for (const auto* line : {"Batches:</color> <color=#FFFFFF>999<", ">1.0K<", ">12.3K<", ">N/A / 1.20 GB<"}) {
        EXPECT_THAT(shown, HasSubstr(line));
    }
    EXPECT_THAT(PerformanceInfoView::Describe({.Drawn = {}}), HasSubstr("Vertices:</color> <color=#FFFFFF>N/A<"));
    EXPECT_GT(MemoryUse::Now().Used, 0);
}

TEST(DevToolsTests, TheLabelTellsWhichBuildPlaysWhere) {
    // With an empty last argument the label has no second line.
    EXPECT_EQ(BuildEnvironmentOverlay::FormatLabel("1.4.0.7", true, ""), "1.4.0.7+prod");
    EXPECT_EQ(BuildEnvironmentOverlay::FormatLabel("1.4.0", false, "ada"), "1.4.0+preprod\nada");
}

TEST(DevToolsTests, ASummaryOfAllDropsCompletesTheTarget) {
    using RoundSummary::SummaryCheatsTabHandler;
    // A last argument of 4 stays below the target of 5, so the list in the result is empty. With
    // 5, the first number is back at 0 and the list holds the 5.
    const auto almost = SummaryCheatsTabHandler::OfRound(1, 1, 4);
    EXPECT_EQ(almost.RoomsCompletionResult, (Room::RoomsCompletionResult{4, 5, {}}));
    EXPECT_EQ(almost.Rewards.Skus.size(), 1);
    const auto all = SummaryCheatsTabHandler::OfRound(3, 10, 5);
    EXPECT_EQ(all.RoomsCompletionResult, (Room::RoomsCompletionResult{0, 5, {5}}));
    EXPECT_EQ(all.RewardsMultipliers.at(SkuId::PowerUpGacha), 9);
    EXPECT_EQ(all.RewardsMultipliers.at(SkuId::PowerUpCandy), 1);
}

TEST(DevToolsTests, AShotIsMarkedWhereItWasChosen) {
    using Bingo::LastChanceCannon::CannonCheatsTabHandler;
    const Bingo::Round::CannonShotDataModel shot{
        .ShotIndex = 1,
        .Outcomes = {{1, 0}, {2, 1}},
        .Experiencies = {.Bingo = {{"BINGO", 5}, {std::nullopt, 3}, {"BOMB", 2}}, .NoBingo = {}}};
    // Outcomes count from 0, so 1 marks the second line. The score of 3 has no name and is left
    // out, and an empty list shows as a dash.
    EXPECT_EQ(CannonCheatsTabHandler::Describe(shot, {.Outcome = 1, .UsesBingoScores = true}),
              "\nShot #1\n    1 unique + 0 extra\n  ► 2 unique + 1 extra\n  ► bingo:    BINGO=5  BOMB=2\n"
              "    no bingo: —");
    // A default choice marks no line. Four spaces fill the place of the mark, so that the lines
    // stay aligned.
    EXPECT_EQ(CannonCheatsTabHandler::Describe(shot, {}),
              "\nShot #1\n    1 unique + 0 extra\n    2 unique + 1 extra\n    bingo:    BINGO=5  BOMB=2\n"
              "    no bingo: —");
}

}  // namespace Kavo::Features::Dev
