#pragma once

#include "Engine/Scene/SceneObject.h"
#include "Kavo/Core/SkuSystem/SkuId.h"
#include "Kavo/Core/UI/IView.h"

namespace Kavo::Features::SkuSystem {

// Where flying items land.
class IFlyingSkuTargetWidgetView {
public:
    virtual ~IFlyingSkuTargetWidgetView() = default;

    virtual Handle<RectTransform> SkuAnchor() const = 0;
    virtual void Bounce() = 0;
    // The first animation is played for each item that lands, the second once, after the last item.
    virtual void PlayItemReceivedReactAnimation() = 0;
    virtual void PlayAllItemsCompletedAnimation() = 0;
};

// The counter of one item.
class IBalancePanelWidgetView : public virtual IView {
public:
    virtual Core::SkuId SkuId() const = 0;
    // Raised when the plus button is tapped. The screen that shows the panel answers.
    virtual Event<>& Clicked() = 0;
    virtual Handle<RectTransform> Transform() const = 0;

    virtual void SetSku(Core::SkuId skuId) = 0;
    virtual void SetBalanceAnimated(int balance) = 0;
    virtual void SetBalance(int balance) = 0;
    virtual void SetButtonVisible(bool isVisible) = 0;
    virtual void ShowUnsuccessfulSpend() = 0;
    virtual void PlaySkuReactAnimation() = 0;
};

}  // namespace Kavo::Features::SkuSystem
