#pragma once

#include "Kavo/Core/FeatureManager/Api/LeaguesDataModels.h"

// How rounds count for the leagues. The server scores them in the same way.
namespace Kavo::Features::Leagues {

namespace RoundScoreEligibility {

// Whether the round began within the cycle, in a room that counts.
bool IsEligible(const LeaguesClientConfigurationDataModel& cycle, const std::string& roomId,
                std::int64_t startRoundTimestampMs);

}  // namespace RoundScoreEligibility

namespace LeagueScoreCalculator {

// The multiplier of the round's mode; empty for a mode that has none.
std::optional<std::int64_t> MultiplierOf(const LeaguesScoringDataModel& scoring, int modeId);
// The points before the mode's multiplier. Only a round with a bingo scores, and further bingos add nothing. Empty if
// the number overflows.
std::optional<std::int64_t> Calculate(const LeaguesScoringDataModel& scoring, int daubCount, int bingoCount);
std::optional<std::int64_t> Multiply(std::int64_t points, std::int64_t multiplier);

}  // namespace LeagueScoreCalculator

// What a widget of the leagues shows.
enum class LeaguesWidgetState : std::int32_t { New, Active, Finalizing, ResultPending };
BOOST_DESCRIBE_ENUM(LeaguesWidgetState, New, Active, Finalizing, ResultPending)

namespace LeaguesWidgetStateResolver {

LeaguesWidgetState Resolve(std::int64_t eventEndTs, std::int64_t finalizingDurationMs, std::int64_t nowMs,
                           bool hasCurrentLeague, bool hasPendingResult);

}  // namespace LeaguesWidgetStateResolver

}  // namespace Kavo::Features::Leagues
