#pragma once

#include "Kavo/Features/RewardClaimPopup/ClaimPopupView.h"

namespace Kavo::Features::Quest {

// A claim popup whose rewards come out of containers.
class QuestRewardCeremonyView : public RewardClaimPopup::ClaimPopupView {
public:
    Handle<SkuSystem::SkuView> Container() const { return _container; }

private:
    Handle<SkuSystem::SkuView> _container;

    BOOST_DESCRIBE_CLASS(QuestRewardCeremonyView, (RewardClaimPopup::ClaimPopupView), (), (), (_container))
};

}  // namespace Kavo::Features::Quest
