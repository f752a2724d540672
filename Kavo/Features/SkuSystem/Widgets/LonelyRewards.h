#pragma once

#include "Kavo/Features/SkuSystem/Widgets/RewardPanelWidgetView.h"

namespace Kavo::Features::SkuSystem {

// When the chest that the rewards came from goes, moves them to its place. `y` is their new height in their parent. If
// there are only a few rewards, they also grow.
void MoveLonelyRewards(const Handle<RewardPanelWidgetView>& rewards, float y);

}  // namespace Kavo::Features::SkuSystem
