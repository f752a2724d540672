#pragma once

#include "Engine/Scene/Transform.h"

namespace Kavo::Features::Friends {

// How long after a change of the list a tap may still be meant for what stood there before.
inline constexpr float TapCoverSeconds = 0.5f;

// Covers an area of a list for that long with something unseen that takes taps. The list can still be dragged. Does
// nothing while the list is hidden.
void CoverAgainstTaps(const RectTransform& area);

}  // namespace Kavo::Features::Friends
