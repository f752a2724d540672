/*
 * Declares the controllers for the store's tabs and for its power-up inventory. They don't know
 * each other: the tabs work through the store service and the section navigator, the inventory
 * through balances, tutorial progress and the store service. Each drops its subscriptions in
 * Dispose before the base class is disposed.
 */
#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Features/Ftue/IFtueProgressService.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/Store/Controllers/StoreScope.h"
#include "Kavo/Features/Store/Service/IStoreService.h"
#include "Kavo/Features/Store/Views/StorePuInventoryView.h"
#include "Kavo/Features/Store/Views/StoreTabsView.h"

namespace Kavo::Features::Store {

class StoreTabsController final : public ViewController<StoreTabsView>, public IInitializable {
public:
    StoreTabsController(Ref<IStoreService> store, Ref<StoreSectionNavigator> navigator,
                        Ref<IUiAnalyticsTracker> analytics)
        : _store(std::move(store)), _navigator(std::move(navigator)), _analytics(std::move(analytics)) {}

    void Initialize() override;
    void Dispose() override;

private:
    // Replaces all labels and names at once, and runs again on every configuration change.
    void Rebuild();
    void OnTabSelected(int index);

    Ref<IStoreService> _store;
    Ref<StoreSectionNavigator> _navigator;
    Ref<IUiAnalyticsTracker> _analytics;
    // Same order and length as the labels given to the view. These are plain pointers, so the
    // texts must outlive the controller.
    std::vector<const char*> _names;  // of the tabs, for analytics
    std::vector<Subscription> _subscriptions;
};

class StorePuInventoryController final : public ViewController<StorePuInventoryView>, public IInitializable {
public:
    StorePuInventoryController(Ref<SkuSystem::IBalanceService> balances, Ref<Ftue::IFtueProgressService> progress,
                               Ref<IStoreService> store)
        : _balances(std::move(balances)), _progress(std::move(progress)), _store(std::move(store)) {}

    void Initialize() override;
    void Dispose() override;

private:
    // Needs both the general power-up step and, where there is one, the SKU's own step.
    bool IsLocked(SkuId skuId) const;
    void RefreshLocks();
    // The previous balance isn't used; the new one is shown as it comes.
    void OnBalanceChanged(SkuId skuId, int previous, int balance);

    Ref<SkuSystem::IBalanceService> _balances;
    Ref<Ftue::IFtueProgressService> _progress;
    Ref<IStoreService> _store;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Features::Store
