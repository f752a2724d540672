/*
 * Runs one group of single items in the store: it sets up the cards, keeps their prices current
 * and passes buy clicks on as purchase requests. It doesn't buy anything itself.
 */
#include "Kavo/Features/Store/Controllers/StoreSingleSectionController.h"

#include "Kavo/Core/Analytics/UiLabels.h"

namespace Kavo::Features::Store {

void StoreSingleSectionController::Initialize(const StoreSinglesGroupDataModel& group) {
    // Kept as a copy, since later price updates and clicks still need the group.
    _group = group;
    View()->Setup(_group);
    // Prices are filled in after Setup, and again whenever the labels change.
    RefreshPrices();
    _subscriptions.push_back(View()->CardBuyClicked.Subscribe(this, &StoreSingleSectionController::OnBuyClicked));
    _subscriptions.push_back(_prices->LabelsChanged().Subscribe(this, &StoreSingleSectionController::RefreshPrices));
}

void StoreSingleSectionController::Dispose() {
    _subscriptions.clear();
    ViewController::Dispose();
}

void StoreSingleSectionController::RefreshPrices() {
    for (const auto& item : _group.Items) {
        View()->UpdatePrice(item.Id, _prices->FormatPrice(item.Cost));
    }
}

void StoreSingleSectionController::OnBuyClicked(const std::string& itemId) {
    // The screen name depends on the kind of group, so purchases from power-ups and credits are
    // told apart in analytics.
    _analytics->TrackAction(
        StoreCardFormat::IsPowerUpsGroup(_group) ? UiScreens::StorePowerUpsSection : UiScreens::StoreCreditsSection,
        UiButtons::Buy);
    _requests->PurchaseRequested.Raise(itemId);
}

}  // namespace Kavo::Features::Store
