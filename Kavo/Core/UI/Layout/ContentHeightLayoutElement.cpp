/*
 * Passes on the preferred height of Content, or -1 when there is none.
 */
#include "Kavo/Core/UI/Layout/ContentHeightLayoutElement.h"

namespace Kavo::Core {

COMPONENT(ContentHeightLayoutElement);

LayoutSize ContentHeightLayoutElement::MeasureHeight() {
    return {-1, Content ? PreferredSize(*Content).Y : -1, -1};
}

}  // namespace Kavo::Core
