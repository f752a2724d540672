/*
 * Turns the entries of a league into ranked rows with zones, and derives from such rows how a
 * finished league ended for one player. Build sorts the entries, then gives every one its rank and
 * passes that to GetZone. Resolve runs Build on the previous league, looks for the player's row
 * and takes rank and rewards from it, while the outcome comes from comparing levels. Nothing is
 * kept between calls.
 */
#include "Kavo/Features/Leagues/LeagueLeaderboard.h"

namespace Kavo::Features::Leagues {

std::vector<LeagueLeaderboardRow> LeagueLeaderboard::Build(
    std::vector<LeaguesEntryDataModel> entries, const LeagueConfigDataModel& league, std::string_view myUserId,
    const std::function<bool(const std::string& userId)>& isFriend) {
    std::ranges::stable_sort(entries, [](const LeaguesEntryDataModel& first, const LeaguesEntryDataModel& second) {
        if (first.Points != second.Points) {
            return first.Points > second.Points;
        }
        // An entry without an update time gets the largest one, so it comes after those with equal
        // points and a known time. The user id settles what is still equal, so the order doesn't
        // depend on how the entries came in.
        constexpr auto last = std::numeric_limits<std::int64_t>::max();
        const auto firstUpdate = first.LastUpdateTs.value_or(last);
        const auto secondUpdate = second.LastUpdateTs.value_or(last);
        return std::tie(firstUpdate, first.UserId) < std::tie(secondUpdate, second.UserId);
    });
    const auto count = static_cast<int>(entries.size());
    // Integer division rounds the zones down: with 20 percent, 7 players give 140 / 100 = 1 place
    // to rise, and 4 players give none. Demotion then starts at 7 - 1 + 1 = 7, or at 5 for 4
    // players, a rank that nobody has.
    const int promotionCount = count * league.PromotionPct / 100;
    const int firstDemotionRank = count - count * league.DemotionPct / 100 + 1;
    std::vector<LeagueLeaderboardRow> rows;
    for (auto& entry : entries) {
        const int rank = static_cast<int>(rows.size()) + 1;
        // Both flags are worked out before the id is moved into the row below.
        const bool isMe = entry.UserId == myUserId;
        const bool isOfFriend = isFriend(entry.UserId);
        rows.push_back({.Rank = rank,
                        .UserId = std::move(entry.UserId),
                        .Name = std::move(entry.Name),
                        .AvatarId = std::move(entry.AvatarId),
                        .AvatarType = std::move(entry.AvatarType),
                        .Points = entry.Points,
                        .Zone = GetZone(rank, promotionCount, firstDemotionRank),
                        .IsMe = isMe,
                        .IsFriend = isOfFriend,
                        .IsWinnerPlace = rank <= league.WinnerPlaces});
    }
    return rows;
}

LeagueZone LeagueLeaderboard::GetZone(int rank, int promotionCount, int firstDemotionRank) {
    if (rank <= promotionCount) {
        return LeagueZone::Promotion;
    }
    return rank < firstDemotionRank ? LeagueZone::Safe : LeagueZone::Demotion;
}

LeagueResult LeagueResultResolver::Resolve(const LeagueStateDataModel& previous,
                                           const LeagueConfigDataModel& previousLeague, int newLeagueLevel,
                                           std::string_view myUserId) {
    const auto rows =
        LeagueLeaderboard::Build(previous.Entries, previousLeague, myUserId, [](const auto&) { return false; });
    const auto mine = std::ranges::find(rows, true, &LeagueLeaderboardRow::IsMe);
    const auto size = static_cast<int>(rows.size());
    // A player without an entry is placed behind the whole league, so 3 entries give him rank 4,
    // and he gets no rewards.
    return {.LeagueId = previous.LeagueId,
            .LeagueLevel = previous.LeagueLevel,
            .Outcome = GetOutcome(previous.LeagueLevel, newLeagueLevel),
            .Rank = mine == rows.end() ? size + 1 : mine->Rank,
            .BucketSize = size,
            .Rewards = mine == rows.end() ? std::vector<SkuItemDataModel>() : GetRewards(previousLeague, *mine)};
}

LeagueResultOutcome LeagueResultResolver::GetOutcome(int previousLeagueLevel, int newLeagueLevel) {
    if (previousLeagueLevel == newLeagueLevel) {
        return LeagueResultOutcome::Stayed;
    }
    return previousLeagueLevel < newLeagueLevel ? LeagueResultOutcome::Promoted : LeagueResultOutcome::Demoted;
}

std::vector<SkuItemDataModel> LeagueResultResolver::GetRewards(const LeagueConfigDataModel& league,
                                                               const LeagueLeaderboardRow& myRow) {
    // Rewards need both a winner place and a reward for exactly that rank; otherwise the list is
    // empty.
    const auto reward = std::ranges::find(league.PlacementRewards, myRow.Rank, &LeaguesPlacementRewardDataModel::Place);
    return myRow.IsWinnerPlace && reward != league.PlacementRewards.end() ? reward->Rewards
                                                                          : std::vector<SkuItemDataModel>();
}

}  // namespace Kavo::Features::Leagues
