#pragma once

#include "Kavo/Features/SkuSystem/Widgets/IBalancePanelWidgetView.h"

namespace Kavo::Features::SkuSystem {

// Knows where the flying icons of each item land: on the view that was registered last, and still exists.
class FlyingSkuTargetWidgetsRegistry final : public Object {
public:
    // The view is registered until the subscription ends.
    [[nodiscard]] Subscription RegisterSkuTargetView(SkuId skuId, Handle<IFlyingSkuTargetWidgetView> view);
    // Empty when there is none.
    Handle<IFlyingSkuTargetWidgetView> TryGetView(SkuId skuId) const;

private:
    struct Target {
        Core::SkuId SkuId;
        Handle<IFlyingSkuTargetWidgetView> View;
    };
    std::vector<Ref<const Target>> _targets;
};

}  // namespace Kavo::Features::SkuSystem
