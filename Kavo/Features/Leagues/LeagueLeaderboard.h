#pragma once

#include "Kavo/Core/FeatureManager/Api/LeaguesDataModels.h"

// Ranks the players of a league, and works out the player's result of a finished cycle.
namespace Kavo::Features::Leagues {

enum class LeagueZone : std::int32_t { Promotion, Safe, Demotion };
BOOST_DESCRIBE_ENUM(LeagueZone, Promotion, Safe, Demotion)

struct LeagueLeaderboardRow {
    int Rank = 0;  // from 1
    std::string UserId;
    std::string Name;
    std::string AvatarId;
    std::string AvatarType;
    std::int64_t Points = 0;
    LeagueZone Zone = LeagueZone::Safe;
    bool IsMe = false;
    bool IsFriend = false;
    bool IsWinnerPlace = false;
};
BOOST_DESCRIBE_STRUCT(LeagueLeaderboardRow, (),
                      (Rank, UserId, Name, AvatarId, AvatarType, Points, Zone, IsMe, IsFriend, IsWinnerPlace))

enum class LeagueResultOutcome : std::int32_t { Promoted, Stayed, Demoted };
BOOST_DESCRIBE_ENUM(LeagueResultOutcome, Promoted, Stayed, Demoted)

struct LeagueResult {
    std::string LeagueId;
    int LeagueLevel = 0;
    LeagueResultOutcome Outcome = LeagueResultOutcome::Stayed;
    int Rank = 0;
    int BucketSize = 0;
    std::vector<SkuItemDataModel> Rewards;  // for the player's rank
};
BOOST_DESCRIBE_STRUCT(LeagueResult, (), (LeagueId, LeagueLevel, Outcome, Rank, BucketSize, Rewards))

namespace LeagueLeaderboard {

// Sorted by rank: the most points first; of players with equal points, the one who had them first.
std::vector<LeagueLeaderboardRow> Build(std::vector<LeaguesEntryDataModel> entries, const LeagueConfigDataModel& league,
                                        std::string_view myUserId,
                                        const std::function<bool(const std::string& userId)>& isFriend);
// A rank in both the promotion and the demotion zone counts as promotion.
LeagueZone GetZone(int rank, int promotionCount, int firstDemotionRank);

}  // namespace LeagueLeaderboard

namespace LeagueResultResolver {

// Returns the player's result of a finished cycle. Whether he is promoted is the server's decision: it shows in his new
// level, not in his rank.
LeagueResult Resolve(const LeagueStateDataModel& previous, const LeagueConfigDataModel& previousLeague,
                     int newLeagueLevel, std::string_view myUserId);
LeagueResultOutcome GetOutcome(int previousLeagueLevel, int newLeagueLevel);
std::vector<SkuItemDataModel> GetRewards(const LeagueConfigDataModel& league, const LeagueLeaderboardRow& myRow);

}  // namespace LeagueResultResolver

}  // namespace Kavo::Features::Leagues
