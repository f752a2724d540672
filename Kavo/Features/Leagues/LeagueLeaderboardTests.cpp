/*
 * Checks the ranking, the zone borders and the result of a finished league on small leagues. The
 * ranking test packs the rows into one string, and the other two walk through tables of cases, so
 * a new case is one more table row.
 */
#include "Kavo/Features/Leagues/LeagueLeaderboard.h"

#include <gmock/gmock.h>

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::Leagues {

using testing::SizeIs;

// Four players share 500 points. The earlier time wins, the two with time 1000 are ordered by id,
// and the one without a time comes last of the four. An exclamation mark stands for a winner place
// and a plus for a friend.
TEST(LeagueLeaderboardTests, RanksByPointsThenByWhoHadThemFirst) {
    const auto rows =
        LeagueLeaderboard::Build({{.UserId = "late", .Points = 500},
                                  {.UserId = "b", .Points = 500, .LastUpdateTs = 1000},
                                  {.UserId = "me", .Points = 20, .Name = "Anna"},
                                  {.UserId = "first", .Points = 500, .LastUpdateTs = 900},
                                  {.UserId = "a", .Points = 500, .LastUpdateTs = 1000},
                                  {.UserId = "best", .Points = 501}},
                                 {.WinnerPlaces = 2}, "me", [](const std::string& userId) { return userId == "a"; });
    std::string order;
    for (const auto& row : rows) {
        order += Text::Format("{0}{1}{2} ", row.UserId, row.IsWinnerPlace ? "!" : "", row.IsFriend ? "+" : "");
    }
    EXPECT_EQ(order, "best! first! a+ b late me ");
    EXPECT_TRUE(rows[5].IsMe && rows[5].Rank == 6 && rows[5].Name == "Anna");
}

// Each letter is the zone of one rank, best first. 20 percent of 30 is 6 places at either end.
// With 60 percent of 10 the zones overlap: promotion reaches rank 6 and demotion would start at 5,
// so ranks 5 and 6 show P.
TEST(LeagueLeaderboardTests, TheBestRiseAndTheLastFall) {
    const struct {
        std::size_t Players;
        int Percent;
        const char* Zones;
    } buckets[] = {
        {30, 20, "PPPPPPSSSSSSSSSSSSSSSSSSDDDDDD"},
        {7, 20, "PSSSSSD"},
        {4, 20, "SSSS"},
        {10, 60, "PPPPPPDDDD"},
        {0, 20, ""},
    };
    for (const auto& bucket : buckets) {
        std::string zones;
        for (const auto& row : LeagueLeaderboard::Build(std::vector<LeaguesEntryDataModel>(bucket.Players),
                                                        {.PromotionPct = bucket.Percent, .DemotionPct = bucket.Percent},
                                                        "me", [](const auto&) { return false; })) {
            // The first letter is enough, as the three zone names begin differently.
            zones += Enums::Name(row.Zone)[0];
        }
        EXPECT_EQ(zones, bucket.Zones);
    }
}

// The new level decides the outcome: b is promoted because 3 is above 2. He gets no reward, since
// place 2 has none in the configuration, and the absent player gets rank 3 + 1 = 4.
TEST(LeagueResultResolverTests, ThePlacePaysAndTheLevelTellsWhatCameOfIt) {
    const LeagueConfigDataModel league{.PromotionPct = 50,
                                       .WinnerPlaces = 2,
                                       .PlacementRewards = {{1, {SkuExtensions::Create(SkuId::Coins, 100)}},
                                                            {3, {SkuExtensions::Create(SkuId::Coins, 1)}}}};
    LeagueStateDataModel finished{
        .LeagueId = "l",
        .LeagueLevel = 2,
        .Entries = {{.UserId = "a", .Points = 3}, {.UserId = "b", .Points = 2}, {.UserId = "c", .Points = 1}}};
    const struct {
        const char* Player;
        int NewLevel;
        int Rank;
        std::size_t Rewards;
        LeagueResultOutcome Outcome;
    } results[] = {
        {"a", 2, 1, 1, LeagueResultOutcome::Stayed},
        {"b", 3, 2, 0, LeagueResultOutcome::Promoted},
        {"c", 1, 3, 0, LeagueResultOutcome::Demoted},  // the third place has a reward, but only two places win
        {"gone", 2, 4, 0, LeagueResultOutcome::Stayed},
    };
    for (const auto& expected : results) {
        const auto result = LeagueResultResolver::Resolve(finished, league, expected.NewLevel, expected.Player);
        EXPECT_EQ(result.Rank, expected.Rank);
        EXPECT_THAT(result.Rewards, SizeIs(expected.Rewards));
        EXPECT_EQ(result.Outcome, expected.Outcome);
        EXPECT_EQ(result.BucketSize, 3);
    }
}

}  // namespace Kavo::Features::Leagues
