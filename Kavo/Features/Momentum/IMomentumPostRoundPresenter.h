#pragma once

namespace Kavo::Features::Momentum {

// Shows what a round has brought for the momentum event. Ends at once when there is nothing to show.
class IMomentumPostRoundPresenter {
public:
    virtual ~IMomentumPostRoundPresenter() = default;
    virtual Task<> ShowIfPendingAsync(CancellationToken token) = 0;
    // It isn't shown now, and the player's counters don't wait for it.
    virtual void Postpone() = 0;
};

}  // namespace Kavo::Features::Momentum
