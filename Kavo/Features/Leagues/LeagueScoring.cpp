/*
 * Holds the rules that decide whether a round counts, how many points it brings and what a widget
 * shows. The functions keep no state, and a score that overflows comes back empty instead of as a
 * wrong number.
 */
#include "Kavo/Features/Leagues/LeagueScoring.h"

namespace Kavo::Features::Leagues {

bool RoundScoreEligibility::IsEligible(const LeaguesClientConfigurationDataModel& cycle, const std::string& roomId,
                                       std::int64_t startRoundTimestampMs) {
    const auto& excluded = cycle.Scoring.ExcludedRoomIds;
    // The start belongs to the cycle and the end doesn't, so a round begun exactly at EventEndTs
    // no longer counts.
    return cycle.EventStartTs <= startRoundTimestampMs && startRoundTimestampMs < cycle.EventEndTs &&
           std::ranges::find(excluded, roomId) == excluded.end();
}

std::optional<std::int64_t> LeagueScoreCalculator::MultiplierOf(const LeaguesScoringDataModel& scoring, int modeId) {
    const auto multiplier = scoring.ModeMultipliers.find(std::to_string(modeId));
    return multiplier == scoring.ModeMultipliers.end() ? std::nullopt : std::optional(multiplier->second);
}

std::optional<std::int64_t> LeagueScoreCalculator::Calculate(const LeaguesScoringDataModel& scoring, int daubCount,
                                                             int bingoCount) {
    const auto points = Multiply(scoring.PointsPerDaub, daubCount);
    // The bingo count is capped at 1 and used as a factor: 10 points per daub, 12 daubs and 3
    // bingos give 120. Without a bingo the result is 0, which isn't the same as empty.
    return points ? Multiply(*points, std::min(bingoCount, 1)) : std::nullopt;
}

std::optional<std::int64_t> LeagueScoreCalculator::Multiply(std::int64_t points, std::int64_t multiplier) {
    std::int64_t product = 0;
    return __builtin_mul_overflow(points, multiplier, &product) ? std::nullopt : std::optional(product);
}

LeaguesWidgetState LeaguesWidgetStateResolver::Resolve(std::int64_t eventEndTs, std::int64_t finalizingDurationMs,
                                                       std::int64_t nowMs, bool hasCurrentLeague,
                                                       bool hasPendingResult) {
    if (hasPendingResult) {
        return LeaguesWidgetState::ResultPending;
    }
    // With an end of 1000 and a duration of 500, 999 is Active, 1000 to 1500 is Finalizing and
    // 1501 is New.
    if (!hasCurrentLeague || nowMs > eventEndTs + finalizingDurationMs) {
        return LeaguesWidgetState::New;
    }
    return nowMs < eventEndTs ? LeaguesWidgetState::Active : LeaguesWidgetState::Finalizing;
}

}  // namespace Kavo::Features::Leagues
