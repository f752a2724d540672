/*
 * Registers the component; its behaviour comes from RewardPopupView.
 */
#include "Kavo/Features/Saga/Views/SagaSceneCompletedPopupView.h"

namespace Kavo::Features::Saga {

COMPONENT(SagaSceneCompletedPopupView);

}  // namespace Kavo::Features::Saga
