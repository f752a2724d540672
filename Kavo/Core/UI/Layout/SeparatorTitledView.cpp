/*
 * Makes the titled separator known as a component, nothing more.
 */
#include "Kavo/Core/UI/Layout/SeparatorTitledView.h"

namespace Kavo::Core {

COMPONENT(SeparatorTitledView);

}  // namespace Kavo::Core
