/*
 * Holds the component entry of a marker without behaviour.
 */
#include "Kavo/Core/UI/A2BEndpoint.h"

namespace Kavo::Core {

COMPONENT(A2BEndpoint);

}  // namespace Kavo::Core
