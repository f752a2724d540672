/*
 * Shows or hides the lock of a segment and opens its tooltip at a tap, listening only while
 * enabled.
 */
#include "Kavo/Core/UI/Progress/SegmentedProgressButtonView.h"

namespace Kavo::Core {

COMPONENT(SegmentedProgressButtonView);

void SegmentedProgressButtonView::SetLocked(bool isLocked) {
    _lockImage->SetActive(isLocked);
    // Only a locked segment takes taps, because the tooltip is there to explain the lock.
    _button->Interactable = isLocked;
}

void SegmentedProgressButtonView::OnEnabled() {
    Component::OnEnabled();
    _clicked = _button->Clicked.Subscribe(this, &SegmentedProgressButtonView::OnClicked);
}

void SegmentedProgressButtonView::OnDisabled() {
    _clicked = {};
    Component::OnDisabled();
}

void SegmentedProgressButtonView::OnClicked() {
    _tooltip->Show();
}

}  // namespace Kavo::Core
