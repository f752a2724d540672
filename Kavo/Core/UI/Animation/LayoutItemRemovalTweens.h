#pragma once

#include "Engine/Animation/Tween.h"

namespace Kavo::Core {

// How a row leaves a list: first its content goes, then its place.
namespace LayoutItemRemovalTweens {

// Draws the children of the item back, throws them out to the left and fades the group. Ends with the item.
Sequence SwipeAway(const Handle<RectTransform>& item, const Handle<CanvasGroup>& contentGroup);
// Shrinks the slot from its present height to none.
Tween Collapse(const Handle<LayoutElement>& slot);

}  // namespace LayoutItemRemovalTweens

}  // namespace Kavo::Core
