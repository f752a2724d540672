/*
 * Builds the tweens that take a row out of a list. SwipeAway moves the children and leaves the row
 * in place, and Collapse shrinks the height set for the slot.
 */
#include "Kavo/Core/UI/Animation/LayoutItemRemovalTweens.h"

#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Layouts.h"

namespace Kavo::Core::LayoutItemRemovalTweens {

Sequence SwipeAway(const Handle<RectTransform>& item, const Handle<CanvasGroup>& contentGroup) {
    std::vector<std::pair<Handle<RectTransform>, Vector2>> children;
    for (const auto& child : item->Owner().Children()) {
        // The start is kept, as each step sets start plus offset. Adding to the present position
        // would pile the offsets up.
        children.emplace_back(&child->OwnTransform(), child->OwnTransform().AnchoredPosition());
    }
    auto move = [children = std::move(children)](float offset) {
        for (const auto& [child, start] : children) {
            if (child) {
                child->SetAnchoredPosition(start + Vector2{offset, 0});
            }
        }
    };
    // An item 300 wide takes its children from 0 to 40, then to -340.
    constexpr double BackSwing = 40;
    Sequence sequence;
    sequence.Append(Tween::Value(0.0, BackSwing, 0.12, move).Eased(Ease::OutQuad))
        .Append(Tween::Value(BackSwing, -item->Size().X - BackSwing, 0.25, move).Eased(Ease::InCubic))
        .Join(Tween::Fade(contentGroup, 0, 0.25))
        .LinkTo(item);
    return sequence;
}

Tween Collapse(const Handle<LayoutElement>& slot) {
    // A minimum above 0 could hold the slot open.
    slot->MinimumHeight = 0;
    slot->PreferredHeight = slot->OwnTransform().Size().Y;
    return Tween::PreferredHeight(slot, 0, 0.25).Eased(Ease::OutQuad);
}

}  // namespace Kavo::Core::LayoutItemRemovalTweens
