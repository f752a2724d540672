/*
 * Declares the controller that joins one balance view to the balance and pending services. It
 * holds references to both services, and its subscriptions are handed to the base class, whose
 * Dispose it calls.
 */
#pragma once

#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/SkuSystem/Widgets/ISkuWidgetsFactory.h"

namespace Kavo::Features::SkuSystem {

// Shows the player's balance, without what he hasn't seen arrive yet.
class BalancePanelWidgetController final : public ViewController<IBalancePanelWidgetView>,
                                           public IBalancePanelWidgetController,
                                           public IInitializable {
public:
    BalancePanelWidgetController(Ref<IBalanceService> balances, Ref<IPendingBalanceService> pending)
        : _balances(std::move(balances)), _pending(std::move(pending)) {}

    void Initialize() override;
    void Dispose() override { ViewController::Dispose(); }

private:
    int DisplayedBalance() const;
    void OnChanged(SkuId skuId);
    void OnNotEnoughBalance(SkuId skuId);

    Ref<IBalanceService> _balances;
    Ref<IPendingBalanceService> _pending;
    // Read from the view once, in Initialize. If the view is given another item later, this
    // controller goes on reporting the first one.
    SkuId _skuId = SkuId::Unknown;
};

}  // namespace Kavo::Features::SkuSystem
