#pragma once

namespace Kavo::Bingo::Round {

enum class WelcomeRoundStep : std::int32_t {
    FtueStarted,
    FirstCinematicCompleted,
    FirstCardCompleted,
    SecondCardCompleted,
    RoundSummaryCompleted,
    SecondCinematicCompleted,
    VideoCompleted,
};

// Reports how far a new player gets in the first round, and how long each step takes.
class IWelcomeRoundAnalyticsService {
public:
    virtual ~IWelcomeRoundAnalyticsService() = default;
    virtual void ReportStep(WelcomeRoundStep step) = 0;
};

}  // namespace Kavo::Bingo::Round
