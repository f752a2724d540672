#pragma once

namespace Kavo::Bingo::Round {

// The time that a round has. A pause of the app doesn't move its end.
class IRoundTimerService {
public:
    virtual ~IRoundTimerService() = default;
    virtual Event<>& Expired() = 0;
    // By how many seconds Expired was late, because of a pause; 0 if it came in time.
    virtual float OverdueSeconds() const = 0;
    // The start is in game time, and may lie in the past. If the round's time is over already, Expired is raised in
    // this call.
    virtual void Start(float roundDurationSeconds, float roundStartTimeSeconds) = 0;
    virtual void Stop() = 0;
};

}  // namespace Kavo::Bingo::Round
