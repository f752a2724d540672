/*
 * Shows the player's power-ups in a panel that slides in from below and out again. SetVisible
 * drives the slide, and _isVisible holds where the panel is heading, not where it is. The button
 * only reports a tap through its handler, and items show either a balance or a lock.
 */
#include "Kavo/Features/Store/Views/StorePuInventoryView.h"

namespace Kavo::Features::Store {

COMPONENT(StorePuInventoryItemView);
COMPONENT(StorePuInventoryView);

void StorePuInventoryItemView::OnCreated() {
    Component::OnCreated();
    _icon->SetSku(Sku);
}

void StorePuInventoryItemView::SetBalance(int balance) {
    _balanceText->Text = balance == 0 ? "<color=#EB1918>0</color>" : std::to_string(balance);
}

void StorePuInventoryItemView::SetLocked(bool isLocked) {
    _balance->SetActive(!isLocked);
    _lock->SetActive(isLocked);
}

void StorePuInventoryView::OnCreated() {
    Component::OnCreated();
    // The resting place must be read before HideAtOnce moves the panel away from it.
    _shownY = OwnTransform().AnchoredPosition().Y;
    _clicked = _expandButton->Clicked.Subscribe(this, &StorePuInventoryView::OnToggleClicked);
    HideAtOnce();
}

void StorePuInventoryView::OnDisabled() {
    // Stopped first, or the slide could move the panel after it was hidden.
    _animation.Kill();
    HideAtOnce();
    Component::OnDisabled();
}

void StorePuInventoryView::HideAtOnce() {
    ShowIcons(false);
    OwnTransform().SetAnchoredPosition({OwnTransform().AnchoredPosition().X, _shownY - _hiddenOffsetPixels});
}

void StorePuInventoryView::ShowIcons(bool isVisible) {
    _isVisible = isVisible;
    _expandIcon->SetActive(!isVisible);
    _collapseIcon->SetActive(isVisible);
}

void StorePuInventoryView::SetVisible(bool isVisible) {
    // A panel that isn't active can't slide. It comes back hidden.
    if (isVisible == _isVisible || !Owner().IsActiveInHierarchy()) {
        return;
    }
    ShowIcons(isVisible);
    _animation.Kill();
    if (isVisible) {
        // Rises past its place and springs back. With _shownY 100, an offset of 200 and a ratio of
        // 0.1, it goes from -100 to 120 and settles at 100.
        _animation =
            Sequence()
                .Append(Tween::AnchoredMoveY(this, _shownY + _hiddenOffsetPixels * _overshootRatio,
                                             _showRiseDurationSeconds)
                            .Eased(Ease::OutCubic))
                .Append(Tween::AnchoredMoveY(this, _shownY, _showSpringDurationSeconds).Eased(Ease::OutElastic));
    } else {
        _animation =
            Tween::AnchoredMoveY(this, _shownY - _hiddenOffsetPixels, _hideDurationSeconds).Eased(Ease::InCubic);
    }
}

}  // namespace Kavo::Features::Store
