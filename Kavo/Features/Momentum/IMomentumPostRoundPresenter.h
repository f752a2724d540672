#pragma once

namespace Kavo::Features::Momentum {

// Shows what a round has brought for the momentum event. Ends at once when there is nothing to show.
class IMomentumPostRoundPresenter {
public:
    virtual ~IMomentumPostRoundPresenter() = default;
    virtual Task<> ShowIfPendingAsync(CancellationToken token) = 0;
    // Leaves the popups for a later time, but adds the rewards to the player's counters now.
    virtual void Postpone() = 0;
};

}  // namespace Kavo::Features::Momentum
