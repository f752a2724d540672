#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// Places a bubble beside its parent, the thing that it explains: on the preferred side, on the opposite one where it
// would leave the screen, and pushed back inside. Its tail keeps pointing at the parent, and the pivot goes to the
// tail, so that the bubble grows out of it.
class TooltipAlignmentHelper : public Component {
public:
    enum class Side : std::uint8_t { Top, Bottom, Left, Right };
    BOOST_DESCRIBE_NESTED_ENUM(Side, Top, Bottom, Left, Right)

    Handle<RectTransform> Body;
    // One at each edge of the body; the one that faces the parent is seen.
    Handle<RectTransform> TailTop;
    Handle<RectTransform> TailBottom;
    Handle<RectTransform> TailLeft;
    Handle<RectTransform> TailRight;
    Side PreferredAlignment = Side::Top;
    float ScreenMarginPixels = 20;  // kept free inside the safe area

    // Places the body on that side at once, whether or not it fits there.
    void SetPreferredAlignment(Side side);
    // Places the bubble anew. The body must have its size by now.
    void RefreshAlignment();

private:
    void Apply(Side side);
    const Handle<RectTransform>& TailFacing(Side side) const;
    void PushInside(const Engine::Rect& area, const Handle<RectTransform>& tail);
    void MovePivotTo(const RectTransform& tail, Side side);

    BOOST_DESCRIBE_CLASS(TooltipAlignmentHelper, (Component),
                         (Body, TailTop, TailBottom, TailLeft, TailRight, PreferredAlignment, ScreenMarginPixels), (),
                         ())
};

}  // namespace Kavo::Core
