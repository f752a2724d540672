#pragma once

#include "Kavo/Features/SkuSystem/Widgets/RewardPanelWidgetView.h"

namespace Kavo::Features::SkuSystem {

// Once what brought the rewards has gone, they take its place, at that height in their parent; few of them grow.
void MoveLonelyRewards(const Handle<RewardPanelWidgetView>& rewards, float y);

}  // namespace Kavo::Features::SkuSystem
