#pragma once

#include "Kavo/Features/Leagues/LeagueLeaderboard.h"
#include "Kavo/Features/Leagues/LeagueScoring.h"

namespace Kavo::Features::Leagues {

// Everything that can be shown of the leagues at one moment. A default snapshot stands for leagues that don't run.
struct LeaguesSnapshot {
    bool IsActive = false;
    LeaguesWidgetState WidgetState = LeaguesWidgetState::New;
    int LeagueLevel = 0;
    int LeagueCount = 0;
    // Includes the points that the server hasn't confirmed yet. Empty before the player has a league.
    std::vector<LeagueLeaderboardRow> Leaderboard;
    std::optional<LeagueLeaderboardRow> MyRow;
    std::int64_t CycleEndsAtMs = 0;
    std::int64_t FinalizingEndsAtMs = 0;
    int PendingRoundCount = 0;
    std::int64_t PendingPoints = 0;
    // The result of the last cycle, until it is marked as shown.
    std::optional<LeagueResult> PendingResult;
};
BOOST_DESCRIBE_STRUCT(LeaguesSnapshot, (),
                      (IsActive, WidgetState, LeagueLevel, LeagueCount, Leaderboard, MyRow, CycleEndsAtMs,
                       FinalizingEndsAtMs, PendingRoundCount, PendingPoints, PendingResult))

}  // namespace Kavo::Features::Leagues
