/*
 * Declares the section controller for offers and the small countdown controller it makes for each
 * offer with an end time. The section owns its countdowns and disposes them with itself, while
 * each countdown reports its end through a callback. Both need SetView before Initialize and hold
 * their subscriptions until Dispose.
 */
#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Core/TimerService/ITimerService.h"
#include "Kavo/Features/Store/Controllers/StoreScope.h"
#include "Kavo/Features/Store/Service/IStoreService.h"
#include "Kavo/Features/Store/Service/StorePrices.h"
#include "Kavo/Features/Store/Views/StoreOffersSectionView.h"

namespace Kavo::Features::Store {

// Shows how long an offer still lasts, and makes the last seconds look urgent.
class StoreOfferTimerController final : public ViewController<Monetization::TimerView> {
public:
    // The limit itself is excluded: 29 seconds left look urgent, 30 do not.
    static constexpr std::int64_t UrgentTimeSeconds = 30;

    StoreOfferTimerController(Ref<ITimerService> timers, const std::string& itemId, std::int64_t endTimeSec,
                              std::function<void()> onEnded)
        : _timers(std::move(timers)),
          _timerId("store-offer-timer-" + itemId),
          _endTimeSec(endTimeSec),
          _onEnded(std::move(onEnded)) {}

    // May call onEnded before it returns, when the end time has already passed.
    void Initialize();
    void Dispose() override;

private:
    void ShowSeconds(std::int64_t seconds);
    void OnEnded(const std::string&);

    Ref<ITimerService> _timers;
    // Built from the item id alone, so two countdowns for one item share a timer id. The older one
    // has to be disposed before the next is initialized, or its Dispose would remove the newer
    // timer.
    std::string _timerId;
    std::int64_t _endTimeSec;
    std::function<void()> _onEnded;
    // Also tells Dispose whether a timer is still running.
    std::vector<Subscription> _subscriptions;
};

// Shows the offers that the player can still buy. An offer whose time is over leaves; one that is sold out stays until
// the section is made anew.
class StoreOffersSectionController final : public ViewController<StoreOffersSectionView> {
public:
    StoreOffersSectionController(Ref<StorePurchaseRequests> requests, Ref<IStorePriceFormatter> prices,
                                 Ref<IUiAnalyticsTracker> analytics, Ref<IStoreService> store,
                                 Ref<ITimerService> timers)
        : _requests(std::move(requests)),
          _prices(std::move(prices)),
          _analytics(std::move(analytics)),
          _store(std::move(store)),
          _timers(std::move(timers)) {}

    void Initialize(const std::vector<StoreOfferItemDataModel>& offers);
    void Dispose() override;

private:
    // Not below 0, and 0 also for an offer without a limit.
    int AmountLeft(const StoreOfferItemDataModel& offer) const;
    void RefreshPrices();
    void StartTimer(const StoreOfferItemDataModel& offer);
    void RemoveOffer(const std::string& itemId);
    void OnBuyClicked(const std::string& itemId);
    void OnItemPurchased(const std::string& itemId);

    Ref<StorePurchaseRequests> _requests;
    Ref<IStorePriceFormatter> _prices;
    Ref<IUiAnalyticsTracker> _analytics;
    Ref<IStoreService> _store;
    Ref<ITimerService> _timers;
    // The offers that passed the filter in Initialize, less those whose time has run out since.
    // Each needs a card in the view, because RefreshPrices uses the result of FindCard unchecked.
    std::vector<StoreOfferItemDataModel> _offers;
    // Ended countdowns stay here until Dispose.
    std::vector<Ref<StoreOfferTimerController>> _countdowns;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Features::Store
