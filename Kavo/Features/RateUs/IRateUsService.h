#pragma once

namespace Kavo::Features::RateUs {

// Asks players who like the game to rate it.
class IRateUsService {
public:
    virtual ~IRateUsService() = default;
    // Shows the prompt if its time has come; true once it was shown and is over. Its failures are reported, not thrown.
    virtual Task<bool> TryShowAsync(CancellationToken token) = 0;
    // Shows the prompt at once, whatever the player answered before.
    virtual Task<> ShowForcedAsync(CancellationToken token) = 0;
    virtual void ResetStateForDebug() = 0;
    virtual void SetDismissCooldownSecondsForDebug(std::int32_t seconds) = 0;
};

}  // namespace Kavo::Features::RateUs
