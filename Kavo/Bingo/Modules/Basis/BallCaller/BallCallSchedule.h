#pragma once

#include "Kavo/Bingo/Modules/Basis/BallCaller/IBallService.h"

namespace Kavo::Bingo::BallCaller {

// Knows when which ball is due, how late the round is, and how many balls may be called. It has no clock: callers pass
// the game time.
class BallCallSchedule {
public:
    static constexpr float MinIntervalSeconds = 1;
    static constexpr float MinCatchUpIntervalSeconds = 0.5f;
    static constexpr int NoLimit = std::numeric_limits<int>::max();

    // Balls that are due already at the start don't count towards the limit.
    void Start(float now, std::vector<int> ballSequence, float intervalSeconds, float behindScheduleSeconds);
    BallData CallNextBall(float now);
    // Calls all balls that are due, as far as the limit allows. Calls none if there is time for them to follow one
    // another.
    std::vector<BallData> CallMissedBalls(float now);
    // Empty before the first ball, and when the next one is due already.
    std::optional<BallData> GetCurrentBall() const;
    void ExtendCallableLimit(int ballCount) { _callableLimitIndex = _nextBallIndex + ballCount + DueBallsCount(); }
    void SetCatchUpInterval(float seconds) { _catchUpIntervalSeconds = seconds; }

    // Moves the schedule on by a pause of the app, during which game time stood still.
    void ApplyPauseTime(float now, float pauseDurationSeconds);

    int TotalBallCount() const { return static_cast<int>(_ballSequence.size()); }
    bool HasNextBall() const { return _nextBallIndex < TotalBallCount(); }
    bool IsLimitReached() const { return HasNextBall() && _nextBallIndex >= _callableLimitIndex; }
    std::optional<int> RemainingCallableCount() const;
    // True if more balls are due than may be called.
    bool IsBallsBufferExpired() const { return DueBallsCount() > _callableLimitIndex - _nextBallIndex; }
    std::optional<float> GetRemainingBufferSeconds(float now) const;
    std::vector<int> RemainingBalls() const { return {_ballSequence.begin() + _nextBallIndex, _ballSequence.end()}; }
    // How long the current ball stays up.
    float GetBallDurationSeconds() const { return _nextBallIndex == 0 ? 0 : StepSeconds(); }

private:
    int DueBallsCount() const;
    float CatchUpSeconds() const;
    float StepSeconds() const;
    float Progress() const;

    std::vector<int> _ballSequence;
    int _nextBallIndex = 0;
    int _callableLimitIndex = NoLimit;
    float _catchUpIntervalSeconds = 0;
    float _intervalSeconds = 0;
    // Counts from the last call or resume; not above 0 when the next ball is due.
    float _secondsUntilNextCall = 0;
    float _lastMomentSeconds = 0;
    bool _isLate = false;
};

}  // namespace Kavo::Bingo::BallCaller
