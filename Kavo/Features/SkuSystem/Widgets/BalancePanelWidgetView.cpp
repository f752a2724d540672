/*
 * Draws an item's counter and reacts when flying icons land on it. Numbers are left to the
 * BalanceTextView; this class handles the picture, the plus button, the haptics and the
 * animations. SetSku needs the icon table, which OnCreated loads if the template didn't name it.
 */
#include "Kavo/Features/SkuSystem/Widgets/BalancePanelWidgetView.h"

namespace Kavo::Features::SkuSystem {

COMPONENT(BalancePanelWidgetView);

static const ClassLogger Log("BalancePanelWidgetView");

void BalancePanelWidgetView::OnCreated() {
    Component::OnCreated();
    SkuIconSettings::Require(IconSettings);
}

void BalancePanelWidgetView::OnEnabled() {
    Component::OnEnabled();
    if (_plusButton) {
        // Lasts from OnEnabled to OnDisabled, so each tap raises the view's event once, however
        // often the view is switched off and on.
        _plusClicked =
            _plusButton->Clicked.Subscribe(this, [](BalancePanelWidgetView* self) { self->_clicked.Raise(); });
    }
}

void BalancePanelWidgetView::OnDisabled() {
    _plusClicked.Reset();
    Component::OnDisabled();
}

void BalancePanelWidgetView::SetSku(Core::SkuId skuId) {
    Sku = skuId;
    _skuImage->Sprite = IconSettings->GetSpriteForSku(skuId);
}

void BalancePanelWidgetView::SetButtonVisible(bool isVisible) {
    if (_plusButton) {
        _plusButton->Owner().SetActive(isVisible);
    }
}

void BalancePanelWidgetView::PlaySkuReactAnimation() {
    // Nobody waits for the animation; the lifetime token ties it to this view.
    Forget(_reactionAnimator->PlayOnItemCompleteAnimationAsync(LifetimeToken()), Log, LifetimeToken());
}

void BalancePanelWidgetView::PlayItemReceivedReactAnimation() {
    PlaySkuReactAnimation();
    _collectHaptic->Trigger();
}

void BalancePanelWidgetView::PlayAllItemsCompletedAnimation() {
    Forget(_reactionAnimator->PlayOnAllItemsCompleteAnimationAsync(LifetimeToken()), Log, LifetimeToken());
}

void BalancePanelWidgetView::Bounce() {
    // Icons can land faster than a bounce lasts, so the old one ends before the next begins.
    // OnKill sets the scale back to 1, or a bounce cut short would leave the picture at an odd
    // size.
    _bounce.Kill();
    _bounce = Tween::PunchScale(_skuImage, {.By = {0.15f, 0.15f, 0.15f}, .Seconds = 0.25, .Vibrato = 5})
                  .LinkTo(this)
                  .OnKill([image = _skuImage] {
                      if (image) {
                          image->OwnTransform().SetLocalScale(1);
                      }
                  });
}

}  // namespace Kavo::Features::SkuSystem
