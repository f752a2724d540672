/*
 * Registers three UI component types with the engine; no logic here.
 */
#include "Kavo/Core/UI/UIPlaceholder.h"

namespace Kavo::Core {

COMPONENT(ScreenOverlayView);
COMPONENT(UIPlaceholder);
COMPONENT(TransitionPlaceholder);

}  // namespace Kavo::Core
