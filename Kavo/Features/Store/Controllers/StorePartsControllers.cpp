/*
 * Holds the controllers of two parts around the store's list: the tabs and the power-up inventory.
 * The tabs are rebuilt from the store configuration, and exchange section numbers with the list
 * through the navigator. The inventory shows balances and locks, and follows changes in balance,
 * tutorial progress and visibility. Both fill their view first and subscribe afterwards.
 */
#include "Kavo/Features/Store/Controllers/StorePartsControllers.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Features/Store/StoreCardFormat.h"

namespace Kavo::Features::Store {

void StoreTabsController::Initialize() {
    Rebuild();
    _subscriptions.push_back(_store->ConfigChanged().Subscribe(this, &StoreTabsController::Rebuild));
    _subscriptions.push_back(View()->TabSelected.Subscribe(this, &StoreTabsController::OnTabSelected));
    // Goes straight to the view, so a tab selected by scrolling isn't tracked as a click by this
    // call.
    _subscriptions.push_back(_navigator->ActiveSectionChanged.Subscribe(View().Get(), &StoreTabsView::SelectTab));
}

void StoreTabsController::Dispose() {
    _subscriptions.clear();
    ViewController::Dispose();
}

void StoreTabsController::Rebuild() {
    std::vector<Localization::Entry> labels;
    // Cleared along with the new labels, so that names and tabs keep the same indexes. Without
    // Sections both end up empty.
    _names.clear();
    if (const auto config = _store->Config(); config && config->Sections) {
        // The offers tab comes first, in the same order as the list. With offers and two groups
        // the tabs are 0, 1 and 2; without offers the groups start at 0.
        if (!config->Sections->Offers.empty()) {
            labels.push_back({"Store", "store.offers"});
            _names.push_back(UiButtons::Offers);
        }
        for (const auto& group : config->Sections->Singles) {
            // A group without a title still gets a tab, with an empty key, because leaving it out
            // would shift the indexes of those after it.
            labels.push_back({"Store", group.TitleKey.value_or("")});
            _names.push_back(StoreCardFormat::IsPowerUpsGroup(group) ? UiButtons::PowerUps : UiButtons::Credits);
        }
    }
    View()->Setup(labels);
}

void StoreTabsController::OnTabSelected(int index) {
    // The index must come from the last Rebuild; at() throws for one out of range, before any
    // section is requested.
    _analytics->TrackAction(UiScreens::Store, _names.at(static_cast<std::size_t>(index)));
    _navigator->SectionRequested.Raise(index);
}

void StorePuInventoryController::Initialize() {
    for (const auto& item : View()->Items()) {
        // BalanceChanged reports only later changes, so the balances of the moment are read here.
        item->SetBalance(_balances->GetBalance(item->Sku));
    }
    RefreshLocks();
    View()->SetVisible(_store->IsPowerUpItemsVisible());
    _subscriptions.push_back(
        _balances->BalanceChanged().Subscribe(this, &StorePuInventoryController::OnBalanceChanged));
    _subscriptions.push_back(_progress->ProgressUpdated().Subscribe(this, &StorePuInventoryController::RefreshLocks));
    _subscriptions.push_back(
        _store->PowerUpItemsVisibilityChanged().Subscribe(View().Get(), &StorePuInventoryView::SetVisible));
    // The click only asks the store to toggle; the view changes when the store raises its
    // visibility event.
    _subscriptions.push_back(
        View()->ToggleClicked.Subscribe(this, [](auto* self) { self->_store->TogglePowerUpItemsManually(); }));
}

void StorePuInventoryController::Dispose() {
    _subscriptions.clear();
    ViewController::Dispose();
}

void StorePuInventoryController::OnBalanceChanged(SkuId skuId, int, int balance) {
    for (const auto& item : View()->Items()) {
        // Goes on after a match, so several items with the same SKU are all updated.
        if (item->Sku == skuId) {
            item->SetBalance(balance);
        }
    }
}

void StorePuInventoryController::RefreshLocks() {
    for (const auto& item : View()->Items()) {
        item->SetLocked(IsLocked(item->Sku));
    }
}

// Whether the player hasn't met the power-up in a round yet.
bool StorePuInventoryController::IsLocked(SkuId skuId) const {
    using namespace Ftue::FtueStepKey;
    // Pairs each power-up with the tutorial step that unlocks it. A new power-up with its own step
    // needs a row here, or it unlocks together with the general step.
    static constexpr std::pair<SkuId, const char*> Steps[] = {
        {SkuId::PowerUpInstantBingo, RoundFtuePowerUpInstantBingoCompleted},
        {SkuId::PowerUpCandy, RoundFtuePowerUpCandyCompleted},
        {SkuId::PowerUpBomb, RoundFtuePowerUpBombCompleted},
        {SkuId::PowerUpGacha, RoundFtuePowerUpGachaCompleted},
        {SkuId::PowerUpCluster, RoundFtuePowerUpClusterCompleted},
        {SkuId::PowerUpCharacterCharge, RoundFtuePowerUpCharacterChargeCompleted},
        {SkuId::PowerUpSuperCharger, RoundFtuePowerUpSuperChargerCompleted},
    };
    // The general step comes first: until it is completed every power-up is locked, whatever its
    // own step says.
    if (!_progress->IsStepCompleted(RoundFtuePowerUpsCompleted)) {
        return true;
    }
    const auto* step = std::ranges::find(Steps, skuId, &std::pair<SkuId, const char*>::first);
    // A SKU without a row isn't locked at this point. For PowerUpBomb, the result depends on
    // RoundFtuePowerUpBombCompleted.
    return step != std::end(Steps) && !_progress->IsStepCompleted(step->second);
}

}  // namespace Kavo::Features::Store
