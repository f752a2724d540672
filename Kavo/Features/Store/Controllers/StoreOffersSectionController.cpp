/*
 * Runs the offers section of the store and the countdown on each offer with an end time.
 * Initialize filters the offers, fills the cards, starts the countdowns and then listens for
 * clicks, price labels and purchases. When a countdown ends, it calls back into the section, which
 * drops that offer from its list and asks the view to remove the card. Buy clicks are passed on
 * through the shared purchase requests.
 */
#include "Kavo/Features/Store/Controllers/StoreOffersSectionController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/TimerService/ServerTime.h"
#include "Kavo/Core/Utility/TimeText.h"

namespace Kavo::Features::Store {

static const ClassLogger Log("StoreOffersSectionController");

void StoreOfferTimerController::Initialize() {
    // An end time in the past counts as 0, so the text doesn't show a negative time.
    const auto seconds = std::max<std::int64_t>(ServerTime::SecondsUntil(_endTimeSec), 0);
    ShowSeconds(seconds);
    View()->SetVisible(true);
    // With no time left, no timer is made and nothing is subscribed; the end is reported at once,
    // while Initialize is still running.
    if (seconds == 0) {
        _onEnded();
        return;
    }
    const auto timer = _timers->CreateTimer(_timerId, TimerType::Unscaled, seconds);
    _subscriptions.push_back(timer->TimerTicked.Subscribe(this, &StoreOfferTimerController::ShowSeconds));
    _subscriptions.push_back(timer->TimerEnded.Subscribe(this, &StoreOfferTimerController::OnEnded));
}

void StoreOfferTimerController::Dispose() {
    // Subscriptions exist only while a timer runs, so an empty list means there is no timer to
    // remove. This also makes a second call harmless to a timer made later under the same id.
    if (!std::exchange(_subscriptions, {}).empty()) {
        _timers->RemoveTimer(_timerId, false);
    }
    ViewController::Dispose();
}

void StoreOfferTimerController::ShowSeconds(std::int64_t seconds) {
    // A tick without a view is ignored.
    if (View()) {
        View()->SetTime(FormatTimeSpan(seconds));
        // At 0 the countdown is over, so it no longer looks urgent.
        View()->SetUrgent(seconds > 0 && seconds < UrgentTimeSeconds);
    }
}

void StoreOfferTimerController::OnEnded(const std::string&) {
    // Emptied before the callback, so that a later Dispose doesn't try to remove a timer that has
    // already ended.
    _subscriptions.clear();
    ShowSeconds(0);
    _onEnded();
}

int StoreOffersSectionController::AmountLeft(const StoreOfferItemDataModel& offer) const {
    // With a limit of 3 and 1 purchase this gives 2; with 4 purchases it gives 0, not -1. An offer
    // without a limit gives 0 as well, so check MaxPurchaseAmount before reading 0 as sold out.
    return std::max(offer.MaxPurchaseAmount.value_or(0) - _store->GetPurchaseCount(offer.Id), 0);
}

void StoreOffersSectionController::Initialize(const std::vector<StoreOfferItemDataModel>& offers) {
    std::ranges::copy_if(offers, std::back_inserter(_offers), [this](const auto& offer) {
        const bool isSoldOut = offer.MaxPurchaseAmount && AmountLeft(offer) == 0;
        // Less than one second left counts as over, so such an offer gets no card.
        const bool isOver = offer.EndTimeSec && ServerTime::SecondsUntil(*offer.EndTimeSec) < 1;
        return !isSoldOut && !isOver;
    });
    // Setup comes before every FindCard below, because the cards are looked up by offer id.
    View()->Setup(_offers);
    RefreshPrices();
    for (const auto& offer : _offers) {
        View()->FindCard(offer.Id)->UpdateAvailability(offer, AmountLeft(offer));
    }
    // Goes through a copy, because a countdown may be over at once, which takes its offer out of the list.
    for (const auto& offer : std::vector(_offers)) {
        if (offer.EndTimeSec) {
            StartTimer(offer);
        }
    }
    _subscriptions.push_back(View()->CardBuyClicked.Subscribe(this, &StoreOffersSectionController::OnBuyClicked));
    _subscriptions.push_back(_prices->LabelsChanged().Subscribe(this, &StoreOffersSectionController::RefreshPrices));
    _subscriptions.push_back(_store->ItemPurchased().Subscribe(this, &StoreOffersSectionController::OnItemPurchased));
}

void StoreOffersSectionController::Dispose() {
    _subscriptions.clear();
    // The list is emptied before the countdowns are disposed, so each is disposed once.
    for (const auto& countdown : std::exchange(_countdowns, {})) {
        countdown->Dispose();
    }
    ViewController::Dispose();
}

void StoreOffersSectionController::RefreshPrices() {
    for (const auto& offer : _offers) {
        View()->FindCard(offer.Id)->SetPrices(_prices->FormatPrice(offer.Cost), _prices->FormatOldPrice(offer.Cost));
    }
}

void StoreOffersSectionController::StartTimer(const StoreOfferItemDataModel& offer) {
    // The callback holds the section weakly and keeps its own copy of the id. The section owns the
    // countdown, so a strong reference here would be a cycle that keeps both alive.
    auto countdown = Make<StoreOfferTimerController>(
        _timers, offer.Id, *offer.EndTimeSec, [weak = Weak<StoreOffersSectionController>(Self(this)), id = offer.Id] {
            if (const auto section = weak.lock()) {
                section->RemoveOffer(id);
            }
        });
    countdown->SetView(View()->FindCard(offer.Id)->TimerView());
    // Stored before Initialize, which may end the countdown at once; Dispose then finds it in
    // either case.
    _countdowns.push_back(countdown);
    countdown->Initialize();
}

void StoreOffersSectionController::RemoveOffer(const std::string& itemId) {
    // The offer leaves the list before its card does, so RefreshPrices and OnItemPurchased no
    // longer look for a card that is on its way out.
    std::erase_if(_offers, [&](const auto& offer) { return offer.Id == itemId; });
    Forget(View()->RemoveOfferAsync(itemId), Log, View()->LifetimeToken());
}

void StoreOffersSectionController::OnBuyClicked(const std::string& itemId) {
    _analytics->TrackAction(UiScreens::StoreHeroCarousel, UiButtons::Buy);
    _requests->PurchaseRequested.Raise(itemId);
}

void StoreOffersSectionController::OnItemPurchased(const std::string& itemId) {
    // Purchases of items outside this section are ignored. An offer that has just sold out keeps
    // its card, updated with 0 left.
    if (const auto offer = std::ranges::find(_offers, itemId, &StoreItemDataModel::Id); offer != _offers.end()) {
        View()->FindCard(itemId)->UpdateAvailability(*offer, AmountLeft(*offer));
    }
}

}  // namespace Kavo::Features::Store
