/*
 * Holds just the component macro, since the view's methods are defined inline.
 */
#include "Kavo/Core/UI/Buttons/SeeMoreButtonView.h"

namespace Kavo::Core {

COMPONENT(SeeMoreButtonView);

}  // namespace Kavo::Core
