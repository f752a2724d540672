#pragma once

#include "Kavo/Features/Quest/Views/IDailyQuestBarView.h"

namespace Kavo::Features::Quest {

// Shows what a round has brought: the points fly onto the bar, and quests that are done open their rewards. Ends at
// once when there is nothing to show.
class IQuestProgressAnimator {
public:
    virtual ~IQuestProgressAnimator() = default;
    virtual Task<> PlayAsync(Handle<IDailyQuestBarView> questBarView, CancellationToken token) = 0;
    // Leaves the playback for after the next round, but adds the rewards to the player's counters now.
    virtual void Postpone() = 0;
};

}  // namespace Kavo::Features::Quest
