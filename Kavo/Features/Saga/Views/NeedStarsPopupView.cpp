/*
 * Registers the component; its few methods are in the header.
 */
#include "Kavo/Features/Saga/Views/NeedStarsPopupView.h"

namespace Kavo::Features::Saga {

COMPONENT(NeedStarsPopupView);

}  // namespace Kavo::Features::Saga
