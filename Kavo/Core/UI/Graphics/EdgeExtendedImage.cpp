/*
 * Registers the EdgeExtendedImage component, whose constructor picks the picture mode.
 */
#include "Kavo/Core/UI/Graphics/EdgeExtendedImage.h"

namespace Kavo::Core {

COMPONENT(EdgeExtendedImage);

}  // namespace Kavo::Core
