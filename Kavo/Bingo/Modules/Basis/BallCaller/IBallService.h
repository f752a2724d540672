#pragma once

namespace Kavo::Bingo::BallCaller {

// A called ball, as its widget shows it.
struct BallData {
    int BallNumber = 0;
    int BallIndex = 0;  // in the round's sequence
    // Until the next ball.
    float DurationSeconds = 0;
    // How much of its interval has passed already, from 0 to 1.
    float ProgressPercent = 0;
    // How far the call lags its schedule.
    float ElapsedSinceCallSeconds = 0;

    bool operator==(const BallData&) const = default;
};

// Calls the balls of the round: each is published as a BallCalledEvent, before anybody hears of it here.
class IBallService {
public:
    virtual ~IBallService() = default;
    // A ball came in its turn.
    virtual Event<BallData>& BallPushed() = 0;
    // This ball is up by now: after a pause several may have been called at once.
    virtual Event<BallData>& BallResynced() = 0;
    virtual int TotalBallCount() const = 0;
    // Not called yet.
    virtual std::vector<int> RemainingBalls() const = 0;
    // The start is game time, which may lie back.
    virtual void Start(std::vector<int> ballSequence, float roundStartTimeSeconds, float intervalSeconds) = 0;
    virtual void Stop() = 0;
};

// How many balls may be called before the server has answered again. Without an owner that extends it there is no
// limit.
class IBallBuffer {
public:
    virtual ~IBallBuffer() = default;
    // There is a ball to call, and it may not be.
    virtual Event<>& Emptied() = 0;
    virtual bool IsEmpty() const = 0;
    // Empty without a limit.
    virtual std::optional<int> RemainingBufferBallsCount() const = 0;
    // Empty when the limit lies behind the last ball.
    virtual std::optional<float> RemainingBufferSeconds() const = 0;
    // So many balls from now on, besides those that are due.
    virtual void Extend(int ballCount) = 0;
    // Balls that were missed come so quickly one after the other; with 0, all at once.
    virtual void SetCatchUpInterval(float intervalSeconds) = 0;
};

}  // namespace Kavo::Bingo::BallCaller
