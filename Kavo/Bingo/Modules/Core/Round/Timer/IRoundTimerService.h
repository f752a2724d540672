#pragma once

namespace Kavo::Bingo::Round {

// The time that a round has. A pause of the app doesn't move its end.
class IRoundTimerService {
public:
    virtual ~IRoundTimerService() = default;
    virtual Event<>& Expired() = 0;
    // How late the end was found, after a pause; 0 when it came in time.
    virtual float OverdueSeconds() const = 0;
    // The start is game time, which may lie back. A round whose time is over already expires in this call.
    virtual void Start(float roundDurationSeconds, float roundStartTimeSeconds) = 0;
    virtual void Stop() = 0;
};

}  // namespace Kavo::Bingo::Round
