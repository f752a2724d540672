/*
 * Declares the factory that hands out panel controllers by their interfaces, so callers don't
 * depend on the concrete classes.
 */
#pragma once

#include "Kavo/Features/SkuSystem/Widgets/ISkuWidgetsFactory.h"

namespace Kavo::Features::SkuSystem {

class SkuWidgetsFactory final : public Object, public ISkuWidgetsFactory {
public:
    explicit SkuWidgetsFactory(Ref<Resolver> scope) : _scope(std::move(scope)) {}

    Ref<IRewardPanelWidgetController> CreateRewardPanel(const Handle<IRewardPanelWidgetView>& view,
                                                        const std::string& rewardId) override;
    Ref<IBalancePanelWidgetController> CreateBalancePanel(const Handle<IBalancePanelWidgetView>& view) override;

private:
    // Each Create method resolves its controller from this scope.
    Ref<Resolver> _scope;
};

}  // namespace Kavo::Features::SkuSystem
