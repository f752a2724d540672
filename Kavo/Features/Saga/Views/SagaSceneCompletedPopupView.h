#pragma once

#include "Kavo/Features/SkuSystem/Widgets/RewardPopupView.h"

namespace Kavo::Features::Saga {

// Shows the reward for a finished island.
class SagaSceneCompletedPopupView : public SkuSystem::RewardPopupView {
    BOOST_DESCRIBE_CLASS(SagaSceneCompletedPopupView, (SkuSystem::RewardPopupView), (), (), ())
};

}  // namespace Kavo::Features::Saga
