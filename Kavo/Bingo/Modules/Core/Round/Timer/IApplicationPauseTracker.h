#pragma once

namespace Kavo::Bingo::Round {

// The app's pauses, in which game time stands still. Their length doesn't go by the device's date, which the player may
// set meanwhile.
class IApplicationPauseTracker {
public:
    virtual ~IApplicationPauseTracker() = default;
    virtual Event<>& Paused() = 0;
    // Raised with the length of the pause in seconds.
    virtual Event<float>& Resumed() = 0;
};

class IAppPauseAwareDelay {
public:
    virtual ~IAppPauseAwareDelay() = default;
    // Waits real seconds, whatever the speed of the game. A pause of the app counts, too.
    virtual Task<> WaitForSecondsAsync(float durationSeconds, CancellationToken token) = 0;
};

}  // namespace Kavo::Bingo::Round
