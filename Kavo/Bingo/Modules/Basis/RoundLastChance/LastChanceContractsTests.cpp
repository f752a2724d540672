/*
 * Checks how balance and pending amount decide a button's display, and how the activations budget
 * reports its last use and its end.
 */
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceActivities.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceFreeBoosters.h"

namespace Kavo::Bingo::RoundLastChance {

TEST(LastChanceContractsTests, AButtonShowsNoBoosterBeforeItHasLanded) {
    using enum LastChanceFreeBoosterDisplayMode;
    using State = LastChanceFreeBoosterDisplayState;
    // Of 3 available boosters 1 is still flying, so 2 are shown.
    EXPECT_EQ(ResolveFreeBoosterDisplay(3, 1, false), (State{Free, 2}));
    EXPECT_EQ(ResolveFreeBoosterDisplay(1, 1, false), (State{Neutral, 0}));
    // More pending than available gives a count of 0, not -2.
    EXPECT_EQ(ResolveFreeBoosterDisplay(0, 2, false), (State{Neutral, 0}));
    EXPECT_EQ(ResolveFreeBoosterDisplay(5, 0, true), (State{Neutral, 0}));
    EXPECT_EQ(ResolveFreeBoosterDisplay(0, 0, false), (State{Paid, 0}));
}

TEST(LastChanceContractsTests, TheBudgetTellsItsLastActivationAndItsEnd) {
    LastChanceActivationsBudget budget;
    int exhausted = 0;
    auto subscription = budget.Exhausted().Subscribe([&] { exhausted++; });
    // An empty budget raises no event by itself: the counter is still 0 further down.
    budget.Initialize(0);
    EXPECT_FALSE(budget.CanActivate() || budget.IsLastActivation());
    budget.Initialize(2);
    EXPECT_FALSE(budget.IsLastActivation());
    budget.Consume();
    EXPECT_TRUE(budget.ShouldShowLastTryLabel());
    EXPECT_EQ(exhausted, 0);
    budget.Consume();
    // Consuming beyond the budget of 2 still counts and raises the event again, hence 3 consumed
    // and 2 events.
    budget.Consume();
    EXPECT_FALSE(budget.CanActivate() || budget.IsLastActivation());
    EXPECT_EQ(exhausted, 2);
    EXPECT_EQ(budget.ConsumedCount(), 3);
}

}  // namespace Kavo::Bingo::RoundLastChance
