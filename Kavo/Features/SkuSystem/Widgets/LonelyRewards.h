#pragma once

#include "Kavo/Features/SkuSystem/Widgets/RewardPanelWidgetView.h"

namespace Kavo::Features::SkuSystem {

// Moves the rewards to the place of what brought them, once that has gone. `y` is their height in their parent. A few
// rewards also grow.
void MoveLonelyRewards(const Handle<RewardPanelWidgetView>& rewards, float y);

}  // namespace Kavo::Features::SkuSystem
