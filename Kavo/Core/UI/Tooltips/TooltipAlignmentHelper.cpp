/*
 * Tries the preferred side, changes to the opposite one if the body would pass the screen edge,
 * pushes the body inside the margin and at last moves the pivot to the tail. The steps build on
 * each other: Apply undoes what an earlier push did to body and tails, and the pivot needs the
 * tail where the push left it.
 */
#include "Kavo/Core/UI/Tooltips/TooltipAlignmentHelper.h"

#include "Engine/Host/Device.h"
#include "Engine/UI/Camera.h"
#include "Engine/UI/Canvas.h"

#include "Kavo/Core/UI/ScreenRect.h"

namespace Kavo::Core {

COMPONENT(TooltipAlignmentHelper);

using Side = TooltipAlignmentHelper::Side;

// Moves a child by a distance on the screen.
static void MoveOnScreen(RectTransform& rect, Vector2 pixels) {
    auto* parent = rect.Owner().Parent();
    if (!parent) {
        return;
    }
    auto canvas = CanvasOf(rect.Owner());
    auto camera = canvas ? canvas->ConversionCamera() : nullptr;
    // Only the difference of the two converted points counts, so the parent's own place on the
    // screen drops out.
    auto from = ScreenToLocal(parent->OwnTransform(), {}, camera);
    auto to = ScreenToLocal(parent->OwnTransform(), pixels, camera);
    if (from && to) {
        rect.SetAnchoredPosition(rect.AnchoredPosition() + *to - *from);
    }
}

static Side Opposite(Side side) {
    return side == Side::Top      ? Side::Bottom
           : side == Side::Bottom ? Side::Top
           : side == Side::Left   ? Side::Right
                                  : Side::Left;
}

static bool IsVertical(Side side) {
    return side == Side::Top || side == Side::Bottom;
}

void TooltipAlignmentHelper::SetPreferredAlignment(Side side) {
    PreferredAlignment = side;
    if (Body) {
        Apply(side);
    }
}

void TooltipAlignmentHelper::RefreshAlignment() {
    if (!Body) {
        return;
    }
    auto scale = Body->LocalScale();
    // The scale may be 0 or in the middle of an animation. Measuring and moving the pivot count on
    // full size, so it is put back only at the end.
    Body->SetLocalScale(1);
    auto area = Device().SafeArea();
    area = {area.X + ScreenMarginPixels, area.Y + ScreenMarginPixels, area.Width - 2 * ScreenMarginPixels,
            area.Height - 2 * ScreenMarginPixels};

    auto side = PreferredAlignment;
    Apply(side);
    auto body = ScreenRectOf(*Body);
    // Only the edge on the chosen side decides; PushInside deals with the others.
    bool leavesScreen = side == Side::Top      ? body.Top() > area.Top()
                        : side == Side::Bottom ? body.Y < area.Y
                        : side == Side::Left   ? body.X < area.X
                                               : body.Right() > area.Right();
    if (leavesScreen) {
        side = Opposite(side);
        Apply(side);
    }
    const auto& tail = TailFacing(side);
    PushInside(area, tail);
    if (tail) {
        MovePivotTo(*tail, side);
    }
    Body->SetLocalScale(scale);
}

void TooltipAlignmentHelper::Apply(Side side) {
    // In the order of Side. For Top the anchor is {0.5, 1} and the pivot {0.5, 0}, so the body's
    // bottom edge rests on the parent's top edge.
    static constexpr Vector2 Anchors[] = {{0.5f, 1}, {0.5f, 0}, {0, 0.5f}, {1, 0.5f}};
    Vector2 anchor = Anchors[static_cast<std::size_t>(side)];
    // Read before the anchors change, because a size delta is relative to them.
    Vector2 size = Body->Size();
    Body->SetAnchors(anchor, anchor);
    Body->SetPivot(Vector2{1, 1} - anchor);
    Body->SetSizeDelta(size);
    Body->SetAnchoredPosition({});
    for (auto edge : {Side::Top, Side::Bottom, Side::Left, Side::Right}) {
        if (const auto& tail = TailFacing(edge)) {
            Vector2 position = tail->AnchoredPosition();
            (IsVertical(edge) ? position.X : position.Y) = 0;
            tail->SetAnchoredPosition(position);
            tail->Owner().SetActive(edge == side);
        }
    }
}

const Handle<RectTransform>& TooltipAlignmentHelper::TailFacing(Side side) const {
    return side == Side::Top ? TailBottom : side == Side::Bottom ? TailTop : side == Side::Left ? TailRight : TailLeft;
}

// Pushes the body inside the area. If it is too large to fit, its left and its bottom edge stay inside.
void TooltipAlignmentHelper::PushInside(const Engine::Rect& area, const Handle<RectTransform>& tail) {
    auto body = ScreenRectOf(*Body);
    auto push = [](float low, float high, float areaLow, float areaHigh) {
        return low < areaLow ? areaLow - low : std::min(areaHigh - high, 0.0f);
    };
    // A body from -110 to 290 in an area that begins at 20 is pushed by 130.
    Vector2 by{push(body.X, body.Right(), area.X, area.Right()), push(body.Y, body.Top(), area.Y, area.Top())};
    if (by == Vector2()) {
        return;
    }
    MoveOnScreen(*Body, by);
    if (tail) {
        // The tail moves along with the body, so it goes back by the same distance to stay at the
        // parent.
        MoveOnScreen(*tail, -by);
    }
}

void TooltipAlignmentHelper::MovePivotTo(const RectTransform& tail, Side side) {
    Vector2 size = Body->Size();
    if (size.X <= 0 || size.Y <= 0) {
        return;
    }
    // The tail's place as a share of the body: anchored at 0.5 and moved back by 130 on a width of
    // 400, it is at 0.5 - 130 / 400 = 0.175.
    Vector2 at = (tail.AnchorMin() + tail.AnchorMax()) / 2 + tail.AnchoredPosition() * Vector2{1 / size.X, 1 / size.Y};
    Vector2 pivot = Body->Pivot();
    if (IsVertical(side)) {
        pivot.X = std::clamp(at.X, 0.0f, 1.0f);
    } else {
        pivot.Y = std::clamp(at.Y, 0.0f, 1.0f);
    }
    // The anchored position is that of the pivot, so a new pivot alone would shift the body. Here
    // (0.175 - 0.5) * 400 = -130 keeps it in place.
    Vector2 moved = (pivot - Body->Pivot()) * size;
    Body->SetPivot(pivot);
    Body->SetAnchoredPosition(Body->AnchoredPosition() + moved);
}

}  // namespace Kavo::Core
