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

// Calls the balls of the round. Each is published as a BallCalledEvent before the events below are raised.
class IBallService {
public:
    virtual ~IBallService() = default;
    // Raised when a ball was called in its turn.
    virtual Event<BallData>& BallPushed() = 0;
    // Raised with the current ball after a pause or a late start, when several balls may have been called at once.
    virtual Event<BallData>& BallResynced() = 0;
    virtual int TotalBallCount() const = 0;
    // The balls that haven't been called yet.
    virtual std::vector<int> RemainingBalls() const = 0;
    // The start is in game time, and may lie in the past.
    virtual void Start(std::vector<int> ballSequence, float roundStartTimeSeconds, float intervalSeconds) = 0;
    virtual void Stop() = 0;
};

// Limits how many balls may be called before the server has answered again. Until somebody calls Extend() there is no
// limit.
class IBallBuffer {
public:
    virtual ~IBallBuffer() = default;
    // Raised when there is a ball to call, but the limit forbids it.
    virtual Event<>& Emptied() = 0;
    virtual bool IsEmpty() const = 0;
    // How many more balls may be called; empty if there is no limit.
    virtual std::optional<int> RemainingBufferBallsCount() const = 0;
    // How long it takes until the limit is reached; empty if it lies behind the last ball.
    virtual std::optional<float> RemainingBufferSeconds() const = 0;
    // Allows so many balls from now on, besides those that are due.
    virtual void Extend(int ballCount) = 0;
    // The interval in which missed balls follow one another; with 0, they all come at once.
    virtual void SetCatchUpInterval(float intervalSeconds) = 0;
};

}  // namespace Kavo::Bingo::BallCaller
