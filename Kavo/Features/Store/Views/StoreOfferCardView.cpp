/*
 * Adds to the common card what only offers have: a timer if they end, a count of purchases left if
 * they are limited, and a way to leave the list.
 */
#include "Kavo/Features/Store/Views/StoreOfferCardView.h"

#include "Kavo/Core/UI/Animation/LayoutItemRemovalTweens.h"

namespace Kavo::Features::Store {

COMPONENT(StoreOfferCardView);

void StoreOfferCardView::SetData(const StoreOfferItemDataModel& offer) {
    auto rewards = offer.Rewards;
    // Puts the prime currency first and keeps the order of the others: with B as prime, A, B, C
    // becomes B, A, C.
    std::ranges::stable_partition(rewards, [&](const auto& reward) { return reward.SkuId == offer.PrimeCurrency; });
    _primeSkuView->SetPileSize(SkuSystem::PileSize::Huge);
    ShowItem(offer, rewards);
    _timer->SetVisible(offer.EndTimeSec.has_value());
}

void StoreOfferCardView::SetPrices(const std::string& price, const std::string& oldPrice) {
    _priceText->Text = price;
    ShowOldPrice(oldPrice);
}

void StoreOfferCardView::UpdateAvailability(const StoreOfferItemDataModel& offer, int amount) {
    _availabilityText->Owner().SetActive(offer.MaxPurchaseAmount.has_value());
    // Without a limit the amount is ignored. With one, 0 left disables the button.
    _buyButton->Interactable = !offer.MaxPurchaseAmount || amount > 0;
    if (offer.MaxPurchaseAmount) {
        _availabilityText->Bind("Store", "store.offer-available", amount, *offer.MaxPurchaseAmount);
    }
}

Task<> StoreOfferCardView::SwipeAwayAsync(CancellationToken token) {
    // Blocks taps before the card starts to move.
    _contentGroup->Interactable = false;
    return LayoutItemRemovalTweens::SwipeAway(&OwnTransform(), _contentGroup).Done(std::move(token));
}

}  // namespace Kavo::Features::Store
