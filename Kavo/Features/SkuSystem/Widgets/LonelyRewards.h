#pragma once

#include "Kavo/Features/SkuSystem/Widgets/RewardPanelWidgetView.h"

namespace Kavo::Features::SkuSystem {

// Moves the rewards into the room that the chest has left from which they came. `y` is their new height in their
// parent. If there are only a few rewards, they also grow.
void MoveLonelyRewards(const Handle<RewardPanelWidgetView>& rewards, float y);

}  // namespace Kavo::Features::SkuSystem
