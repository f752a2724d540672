#pragma once

#include "Engine/UI/Button.h"
#include "Engine/UI/Image.h"
#include "Kavo/Core/UI/Reactions/A2bReactionAnimatorBase.h"
#include "Kavo/Core/Vibration/HapticComponents.h"
#include "Kavo/Features/SkuSystem/Views/SkuIcons.h"
#include "Kavo/Features/SkuSystem/Widgets/BalanceTextView.h"
#include "Kavo/Features/SkuSystem/Widgets/IBalancePanelWidgetView.h"

namespace Kavo::Features::SkuSystem {

// The counter of the item that `Sku` names, and the place where that item lands when it flies. In a view that is loaded
// with its view controllers, the counter is kept up to date; elsewhere ISkuWidgetsFactory does that.
class BalancePanelWidgetView : public Component, public IBalancePanelWidgetView, public IFlyingSkuTargetWidgetView {
public:
    Ref<const SkuIconSettings> IconSettings;
    Core::SkuId Sku = Core::SkuId::Coins;

    Core::SkuId SkuId() const override { return Sku; }
    Event<>& Clicked() override { return _clicked; }
    Handle<RectTransform> Transform() const override { return &OwnTransform(); }

    void SetSku(Core::SkuId skuId) override;
    void SetBalanceAnimated(int balance) override { _balanceText->SetBalanceAnimated(balance); }
    void SetBalance(int balance) override { _balanceText->SetBalance(balance); }
    void SetButtonVisible(bool isVisible) override;
    void ShowUnsuccessfulSpend() override { _balanceText->ShowUnsuccessfulSpend(); }
    void PlaySkuReactAnimation() override;

    Handle<RectTransform> SkuAnchor() const override { return &_skuImage->OwnTransform(); }
    void Bounce() override;
    void PlayItemReceivedReactAnimation() override;
    void PlayAllItemsCompletedAnimation() override;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Handle<Image> _skuImage;
    Handle<BalanceTextView> _balanceText;
    Handle<A2bReactionAnimatorBase> _reactionAnimator;
    Handle<HapticTriggerComponent> _collectHaptic;
    Handle<Button> _plusButton;  // may be empty
    Event<> _clicked;
    Subscription _plusClicked;
    Tween _bounce;

    BOOST_DESCRIBE_CLASS(BalancePanelWidgetView, (Component), (IconSettings, Sku), (),
                         (_skuImage, _balanceText, _reactionAnimator, _collectHaptic, _plusButton))
};

}  // namespace Kavo::Features::SkuSystem
