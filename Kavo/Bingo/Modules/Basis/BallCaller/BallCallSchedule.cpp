/*
 * Works out from the times it is given when the next ball is due. _secondsUntilNextCall holds as
 * of _lastMomentSeconds; a call or pause takes off the time since then, and a call adds one
 * interval. While _isLate is set, CatchUpSeconds decides the pace: either the missed balls follow
 * one another with some spacing, or it gives 0 and CallMissedBalls returns them in one go.
 */
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallSchedule.h"

namespace Kavo::Bingo::BallCaller {

int BallCallSchedule::DueBallsCount() const {
    if (!_isLate || _intervalSeconds <= 0) {
        return 0;
    }
    // With an interval of 5 seconds and a call 12 seconds overdue, floor(2.4) + 1 makes 3 balls
    // due.
    auto due = std::floor(-_secondsUntilNextCall / _intervalSeconds) + 1;
    return static_cast<int>(std::min(due, static_cast<float>(TotalBallCount() - _nextBallIndex)));
}

// The seconds between two balls that are caught up; 0 if all have to come at once. The balls that are left share what
// is left of the round's time, with one share more, because the last ball needs time, too.
float BallCallSchedule::CatchUpSeconds() const {
    int remaining = TotalBallCount() - _nextBallIndex;
    float timeLeft = _secondsUntilNextCall + _intervalSeconds * static_cast<float>(remaining);
    if (_catchUpIntervalSeconds <= 0 || remaining == 0 || timeLeft <= 0) {
        return 0;
    }
    // With 4 balls left, an interval of 5 and 12 seconds of delay, 8 seconds remain for 5 shares:
    // 1.6 seconds each, unless the catch-up interval is shorter.
    float spacing = std::min(_catchUpIntervalSeconds, timeLeft / static_cast<float>(remaining + 1));
    return spacing < MinCatchUpIntervalSeconds ? 0 : spacing;
}

float BallCallSchedule::StepSeconds() const {
    return _isLate ? CatchUpSeconds() : std::max(_secondsUntilNextCall, MinIntervalSeconds);
}

float BallCallSchedule::Progress() const {
    return _isLate || _intervalSeconds <= 0 ? 0 : std::clamp(1 - _secondsUntilNextCall / _intervalSeconds, 0.f, 1.f);
}

void BallCallSchedule::Start(float now, std::vector<int> ballSequence, float intervalSeconds,
                             float behindScheduleSeconds) {
    _ballSequence = std::move(ballSequence);
    _intervalSeconds = intervalSeconds;
    _nextBallIndex = 0;
    _secondsUntilNextCall = -behindScheduleSeconds;
    _lastMomentSeconds = now;
    _isLate = behindScheduleSeconds > 0;
    // NoLimit is the largest int, so adding to it would overflow.
    if (_callableLimitIndex != NoLimit) {
        _callableLimitIndex += DueBallsCount();
    }
}

BallData BallCallSchedule::CallNextBall(float now) {
    _secondsUntilNextCall -= now - _lastMomentSeconds;
    float lateness = _isLate ? -_secondsUntilNextCall : 0;
    int index = _nextBallIndex++;
    // Counts from when this ball was due, not from now: called 2 seconds late with an interval of
    // 5, it leaves 3 seconds until the next.
    _secondsUntilNextCall += _intervalSeconds;
    _lastMomentSeconds = now;
    _isLate = _secondsUntilNextCall <= 0;
    return {_ballSequence.at(static_cast<std::size_t>(index)), index, StepSeconds(), Progress(), lateness};
}

std::vector<BallData> BallCallSchedule::CallMissedBalls(float now) {
    std::vector<BallData> called;
    // Before the first ball this doesn't apply: what is due at the start comes at once, even if
    // there is time to space it out.
    if (_isLate && _nextBallIndex > 0 && CatchUpSeconds() > 0) {
        return called;
    }
    while (HasNextBall() && !IsLimitReached() && _isLate) {
        called.push_back(CallNextBall(now));
    }
    return called;
}

std::optional<BallData> BallCallSchedule::GetCurrentBall() const {
    if (_nextBallIndex == 0 || _isLate) {
        return std::nullopt;
    }
    int index = _nextBallIndex - 1;
    return BallData{_ballSequence[static_cast<std::size_t>(index)], index, StepSeconds(), Progress(), 0};
}

void BallCallSchedule::ApplyPauseTime(float now, float pauseDurationSeconds) {
    // Before the first ball, a pause leaves the schedule as it is.
    if (_nextBallIndex > 0) {
        _secondsUntilNextCall -= pauseDurationSeconds + now - _lastMomentSeconds;
        _lastMomentSeconds = now;
        _isLate = _secondsUntilNextCall <= 0;
    }
}

std::optional<int> BallCallSchedule::RemainingCallableCount() const {
    return _callableLimitIndex == NoLimit ? std::nullopt
                                          : std::optional(std::max(0, _callableLimitIndex - _nextBallIndex));
}

std::optional<float> BallCallSchedule::GetRemainingBufferSeconds(float now) const {
    if (_callableLimitIndex >= TotalBallCount()) {
        return std::nullopt;
    }
    auto callable = static_cast<float>(std::max(0, _callableLimitIndex - _nextBallIndex));
    // Runs until the first ball beyond the limit is due: 2 seconds to the next call and 3 callable
    // balls at 5 seconds give 17.
    return std::max(0.f, _secondsUntilNextCall - (now - _lastMomentSeconds) + _intervalSeconds * callable);
}

}  // namespace Kavo::Bingo::BallCaller
