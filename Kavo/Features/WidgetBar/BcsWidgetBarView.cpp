/*
 * Shows one of three bars, for a tip, a locked feature or an unlocked one, and animates the change
 * from locked to unlocked. SetTip and SetLocked fill in their bar and pop the content up through
 * Show. PlayUnlockAnimationAsync has to follow SetLocked, since it wipes from the locked bar to
 * the unlocked one.
 */
#include "Kavo/Features/WidgetBar/BcsWidgetBarView.h"

namespace Kavo::Features::WidgetBar {

COMPONENT(BcsWidgetBarView);

static constexpr double AppearSeconds = 0.3;
// The colour starts after 0.17 seconds and takes 0.58, so it is complete 0.75 seconds into the
// unlock animation.
static constexpr double ColourDelaySeconds = 0.17;
static constexpr double ColourSeconds = 0.58;

void BcsWidgetBarView::SetTip(std::string tip) {
    _tipText->Text = std::move(tip);
    _icon->Owner().SetActive(false);
    _lock->Owner().SetActive(false);
    Show(*_tipBar);
}

void BcsWidgetBarView::SetLocked(Ref<const Picture> icon, std::string featureName, int level) {
    _levelText->Bind("WidgetBar", "widget-bar.on-level", level);
    _featureText->Text = std::move(featureName);
    // Has to come before the move below, after which the icon can't be tested any more.
    _icon->Owner().SetActive(icon != nullptr);
    _icon->Sprite = std::move(icon);
    // The icon is grey until the unlock animation brings the saturation to 1.
    _icon->Look.Set("_Saturation", 0.0f);
    _lock->Owner().SetActive(true);
    Show(*_lockedBar);
}

void BcsWidgetBarView::PlayIconIdleAnimation(const std::string& featureId) {
    const auto icon = Icons.find(featureId);
    if (icon == Icons.end()) {
        throw ArgumentError("featureId", "The widget bar has no icon '" + featureId + "'.");
    }
    _icon->Sprite = Assets::Load<Picture>(icon->second);
    _icon->Look.Set("_Saturation", 0.0f);
}

Task<> BcsWidgetBarView::PlayUnlockAnimationAsync(CancellationToken token) {
    _unlockedBar->Owner().SetActive(true);
    _wiper->Owner().SetActive(true);
    // Puts the bars and the wiper at their starting positions before the tween begins.
    ShowWipe(0);
    _lock->Stop();
    co_await WhenAll(
        _lock->PlayOrThrow("Open", token),
        Tween::LookValue(_icon, "_Saturation", 1, ColourSeconds)
            .Delay(ColourDelaySeconds)
            .Eased(Ease::InOutSine)
            .Done(token),
        Tween::Value(0, 1, WipeSeconds, this, &BcsWidgetBarView::ShowWipe).Eased(Ease::InOutSine).Done(token));
    // Reached only when the lock, the colour and the wipe have all finished.
    _wiper->Owner().SetActive(false);
    _lock->Owner().SetActive(false);
}

void BcsWidgetBarView::Show(const Component& bar) {
    for (const auto* each :
         {static_cast<const Component*>(_lockedBar.Get()), static_cast<const Component*>(_unlockedBar.Get()),
          static_cast<const Component*>(_tipBar.Get())}) {
        each->Owner().SetActive(each == &bar);
    }
    _wiper->Owner().SetActive(false);
    _content->SetActive(true);
    Tween::Scale(_content, 1, AppearSeconds).From(0).Eased(Ease::OutBack);
}

// Moves the border from right to left as progress goes from 0 to 1. With a width of 200 and a
// progress of 0.25, the unlocked bar begins at 150 and the wiper's x is 50; at 1 they are 0 and
// -100, and the locked bar is hidden.
void BcsWidgetBarView::ShowWipe(float progress) {
    const float width = _lockedBar->OwnTransform().Size().X;
    _lockedBar->Right = std::min(progress * width + WipeStripeWidth, width);
    _unlockedBar->Left = width * (1 - progress);
    _lockedBar->Owner().SetActive(_lockedBar->Right < width);
    _unlockedBar->Owner().SetActive(_unlockedBar->Left < width);
    _wiper->SetAnchoredPosition({width * (0.5f - progress), 0});
}

}  // namespace Kavo::Features::WidgetBar
