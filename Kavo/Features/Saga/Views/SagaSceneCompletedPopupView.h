#pragma once

#include "Kavo/Features/SkuSystem/Widgets/RewardPopupView.h"

namespace Kavo::Features::Saga {

// An island is finished, and pays.
class SagaSceneCompletedPopupView : public SkuSystem::RewardPopupView {
    BOOST_DESCRIBE_CLASS(SagaSceneCompletedPopupView, (SkuSystem::RewardPopupView), (), (), ())
};

}  // namespace Kavo::Features::Saga
