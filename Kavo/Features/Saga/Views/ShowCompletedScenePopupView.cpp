/*
 * The popup's own code is all in its header; only its COMPONENT line stands here.
 */
#include "Kavo/Features/Saga/Views/ShowCompletedScenePopupView.h"

namespace Kavo::Features::Saga {

COMPONENT(ShowCompletedScenePopupView);

}  // namespace Kavo::Features::Saga
