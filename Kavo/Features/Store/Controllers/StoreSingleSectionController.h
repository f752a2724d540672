/*
 * Declares the controller for one group of items without limits or countdowns. The view must be
 * set before Initialize, and the group stays the same for the controller's life; a changed
 * configuration gets new controllers.
 */
#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Features/Store/Controllers/StoreScope.h"
#include "Kavo/Features/Store/Service/StorePrices.h"
#include "Kavo/Features/Store/Views/StoreSingleSectionView.h"

namespace Kavo::Features::Store {

class StoreSingleSectionController final : public ViewController<StoreSingleSectionView> {
public:
    StoreSingleSectionController(Ref<StorePurchaseRequests> requests, Ref<IStorePriceFormatter> prices,
                                 Ref<IUiAnalyticsTracker> analytics)
        : _requests(std::move(requests)), _prices(std::move(prices)), _analytics(std::move(analytics)) {}

    // Meant to run once per controller, because each call adds another set of subscriptions.
    void Initialize(const StoreSinglesGroupDataModel& group);
    void Dispose() override;

private:
    void RefreshPrices();
    void OnBuyClicked(const std::string& itemId);

    Ref<StorePurchaseRequests> _requests;
    Ref<IStorePriceFormatter> _prices;
    Ref<IUiAnalyticsTracker> _analytics;
    // Its item ids are the keys by which the view finds the cards to update.
    StoreSinglesGroupDataModel _group;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Features::Store
