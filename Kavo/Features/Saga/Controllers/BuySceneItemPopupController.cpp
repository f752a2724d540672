/*
 * Offers the items of the current island for stars and closes with a result that tells the caller
 * what comes next. FlowAsync fills the view, listens for clicks, shows the popup and may start a
 * tutorial. A click on one item or on the button for all leads to Buy, which stores the purchase
 * before anything is shown; then PurchaseAsync flies the stars and Leave closes the popup. The
 * list _clicks also tells whether the popup still takes orders: Buy, Leave and OnStop empty it.
 */
#include "Kavo/Features/Saga/Controllers/BuySceneItemPopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Features/Lobby/Ftue/LobbyFtueControllers.h"
#include "Kavo/Features/Saga/Controllers/BuySceneItemFtuePopupController.h"
#include "Kavo/Features/Saga/NeedStarsPopupController.h"
#include "Kavo/Features/Saga/SagaAssets.h"

namespace Kavo::Features::Saga {

using SkuSystem::BalanceMovementConsts::ActionClaimRewards;
using SkuSystem::BalanceMovementConsts::SourceIdTbd;

static const ClassLogger Log("BuySceneItemPopupController");

Task<> BuySceneItemPopupController::FlowAsync(CancellationToken token) {
    const auto [view, icons] = co_await WhenAll(
        LoadViewAsync<BuySceneItemPopupView>(SagaAssets::BuyItemsPopup, _placeholder->PopupsContainer, token),
        Assets().LoadAssetAsync<BuySceneItemIcons>(SagaAssets::Icons(_scene->AssetId()), token));
    _view = view;
    Setup(icons);
    // Comes before the entrance, so the player may click, and even buy, while the popup is still
    // appearing.
    Subscribe();
    _analytics->TrackImpression(UiScreens::SagaItemsPopup);
    co_await ShowViewUnlessSuspendedAsync(token);
    token.ThrowIfCancelled();
    // Isn't awaited, so the rows below change while the tutorial runs.
    StartTutorial();
    // Rows bought last time leave before new ones come in, and the slider then moves on from the
    // count that Setup gave it.
    if (_hasItemsToHideOrReveal) {
        co_await _view->Items().HidePurchasedItemsAsync(token);
        co_await _view->Items().ShowNewItemsAsync(token);
        co_await _view->UpdateSliderAsync(_scene->AllItemsCount(), _scene->PurchasedItemsCount(), token);
    }
}

void BuySceneItemPopupController::OnStop() {
    _clicks.clear();
    SuspendableViewController::OnStop();
}

void BuySceneItemPopupController::Setup(const Ref<const BuySceneItemIcons>& icons) {
    const auto& previous = Args().PurchasedItemsIds;
    std::vector<std::string> newIds;
    const auto items = RevealItems(newIds);
    // Finds the lowest price among rows that are still for sale. The rows may also hold items
    // bought last time, which must not count, and locked items aren't among them. With unlocked
    // items at 3 and 2 and a locked one at 1, the result is 2. If nothing is for sale, _minPrice
    // stays empty.
    for (const auto& item : _scene->UnpurchasedItems()) {
        if (std::ranges::find(items, item.Id, &SagaItemData::Id) != items.end()) {
            _minPrice = std::min(_minPrice.value_or(item.StarsPrice), item.StarsPrice);
        }
    }
    _hasItemsToHideOrReveal = !previous.empty() || !newIds.empty();

    // Remembered so that Buy can tell whether the player has been moved to another island
    // meanwhile.
    _sceneId = _progression->CurrentSceneId();
    _view->SetCaption({"Saga", _scene->AssetId() + "_Name"});
    _view->SetupReward(_rewards->GetRewardContent(_progression->CurrentSceneRewardId()).Skus);
    _view->Items().Initialize(items, previous, newIds, icons);
    // Starts from the count before the last purchase: with 5 items bought, 2 of them just now, it
    // shows 3, and FlowAsync then moves it to 5. The lower limit of 0 holds if more ids are passed
    // in than the progress contains.
    _view->UpdateSlider(_scene->AllItemsCount(),
                        std::max(_scene->PurchasedItemsCount() - static_cast<int>(previous.size()), 0));
    // If a tutorial has nothing to buy, the player must be able to close the popup.
    _view->ChangePanelButtons(Args().Options.CanOpenSceneMap, CanPayAll() && Args().Options.CanBuyAllItems,
                              Args().Options.CanClose || !_minPrice);
    // New rows take the place of bought ones, which go first.
    _view->FitPanel(items.size() - std::min(previous.size(), newIds.size()));
}

// Returns the rows to show and puts into newIds those that the player hasn't seen yet. If B needs
// A and A was just bought, A is still returned, so that its row can disappear, and B is returned
// as new.
std::vector<SagaItemData> BuySceneItemPopupController::RevealItems(std::vector<std::string>& newIds) {
    const auto& previous = Args().PurchasedItemsIds;
    auto& progression = _progression->GetOrAddSceneProgression(_progression->CurrentSceneId());
    auto items = _scene->AllItems();
    // Removes items that still lack a prerequisite. An item without prerequisites stays.
    std::erase_if(items, [&](const auto& item) {
        return !std::ranges::all_of(item.Prerequisites, [&](const auto& id) { return progression.HasPurchased(id); });
    });
    if (progression.RevealedItemIds.empty() && !progression.PurchasedItems.empty()) {
        // The progress was stored before this list existed, so the player has seen these items already.
        for (const auto& item : items) {
            progression.MarkRevealed(item.Id);
        }
    }
    // Bought items go, except those from the last purchase, whose rows are still to be hidden.
    std::erase_if(items, [&](const auto& item) {
        return progression.HasPurchased(item.Id) && std::ranges::find(previous, item.Id) == previous.end();
    });
    // Marking an item at once makes it new only this one time; the save below keeps that for the
    // next start.
    for (const auto& item : items) {
        if (!progression.HasRevealed(item.Id)) {
            newIds.push_back(item.Id);
            progression.MarkRevealed(item.Id);
        }
    }
    if (!newIds.empty()) {
        _save->Execute();
    }
    // Sorts by position in the revealed list, so rows keep their places between visits: if C, A, B
    // were revealed in that order, they are shown so, whatever order the map has. All items here
    // have been marked by now, so each has a position.
    std::ranges::stable_sort(items, {}, [&](const auto& item) {
        return std::ranges::find(progression.RevealedItemIds, item.Id) - progression.RevealedItemIds.begin();
    });
    return items;
}

void BuySceneItemPopupController::Subscribe() {
    _clicks.push_back(_view->ItemClicked().Subscribe(this, &BuySceneItemPopupController::OnItem));
    _clicks.push_back(
        _view->CompleteScenesButtonClickedEvent().Subscribe(this, &BuySceneItemPopupController::OnBuyAll));
    _clicks.push_back(_view->StarsClicked().Subscribe(this, &BuySceneItemPopupController::OnStars));
    _clicks.push_back(_view->ScenesButtonClickedEvent().Subscribe(this, &BuySceneItemPopupController::OnScenes));
    _clicks.push_back(_view->CloseButtonClickedEvent().Subscribe(this, &BuySceneItemPopupController::OnClose));
    // Kept apart from _clicks, because Leave empties that list before the panel is hidden, and
    // this event must still arrive.
    UntilStopped(_view->PanelHiddenEvent().Subscribe(this, &BuySceneItemPopupController::OnPanelHidden));
}

// Starts one tutorial at most. The first purchase is taught only in a popup that can't be closed
// and has something for sale; buying everything is taught when the player can pay for all.
void BuySceneItemPopupController::StartTutorial() {
    if (_clicks.empty()) {
        // The player has already bought something, or is leaving.
        return;
    }
    if (_minPrice && !Args().Options.CanClose &&
        !_ftue->IsStepCompleted(Ftue::FtueStepKey::LobbyFtueFirstItemPurchase)) {
        // Needs a value in _minPrice, which the condition above has checked.
        EnsureStarsForTutorial();
        Forget(ExecuteAndWaitResultAsync<BuySceneItemFtuePopupController>(_view, LifetimeToken()), Log,
               LifetimeToken());
    } else if (CanPayAll() && !_ftue->IsStepCompleted(Ftue::FtueStepKey::LobbyFtueSceneCompleted)) {
        // True only if the button can really be seen; from then on OnStars ignores clicks.
        _isBuyAllTutorial = _view->CompleteScenesButtonTransform()->Owner().IsActiveInHierarchy();
        Forget(ExecuteAndWaitResultAsync<Lobby::BuyItemPopupFtueSceneCompletedController>(_view, LifetimeToken()), Log,
               LifetimeToken());
    }
}

// Raises the balance to the lowest price and never lowers it: with 0 stars and a price of 2 the
// player gets 2, and with 5 stars nothing changes.
void BuySceneItemPopupController::EnsureStarsForTutorial() {
    if (_balances->GetBalance(SkuId::Stars) < *_minPrice) {
        ErrorHandler::Report(Errors::Saga::NoStarForFtueWarning,
                             Text::Format("No Star for FTUE - {0} star granted", *_minPrice));
        // The context lives until the end of the block, so it still exists while the balance is
        // set.
        const auto context = _balanceContext->CreateContext("In-Feature Rewards", ActionClaimRewards, SourceIdTbd);
        _balances->Set(SkuId::Stars, *_minPrice);
    }
}

void BuySceneItemPopupController::OnItem(const SagaItemData& item, const BuySceneItemEffectData& effect) {
    _analytics->TrackAction(UiScreens::SagaItemsPopup, UiButtons::Buy);
    if (_balances->GetBalance(SkuId::Stars) < item.StarsPrice) {
        Forget(ShowNeedStarsAsync(LifetimeToken()), Log, LifetimeToken());
    } else {
        Buy({item}, effect);
    }
}

void BuySceneItemPopupController::OnBuyAll() {
    _analytics->TrackAction(UiScreens::SagaItemsPopup, UiButtons::BuyAll);
    // The rows are hidden only after a real purchase; if Buy refuses, they stay.
    if (Buy(_scene->HasScene() ? _scene->UnpurchasedItems() : std::vector<SagaItemData>(),
            _view->CompleteSceneButtonEffectData())) {
        _view->Items().HideAll();
    }
}

// Returns true if at least one item was bought and the payment is being shown. On false the popup
// either closes, because an item is no longer for sale, or stays open, because no item could be
// bought.
bool BuySceneItemPopupController::Buy(const std::vector<SagaItemData>& items, const BuySceneItemEffectData& effect) {
    // The map or the progress may have changed while the popup was open, and its items may no longer be for sale.
    const auto isKnown = _progression->CurrentSceneId() == _sceneId && _scene->HasScene();
    const auto forSale = isKnown ? _scene->UnpurchasedItems() : std::vector<SagaItemData>();
    // A single item that is gone refuses the whole order, before any stars are spent.
    if (!std::ranges::all_of(items,
                             [&](const auto& item) { return std::ranges::find(forSale, item) != forSale.end(); })) {
        Leave({BuySceneItemResult::Closed});
        return false;
    }
    std::vector<SagaItemData> bought;
    // Stars and progress are stored together or not at all. If that fails, the exception leaves
    // here while _clicks is still filled, so the popup goes on taking clicks.
    _save->ExecuteWith([&] {
        // BuyItem may refuse an item, so only those it accepted are passed on to be shown.
        std::ranges::copy_if(items, std::back_inserter(bought),
                             [this](const auto& item) { return _progression->BuyItem(item.Id, item.StarsPrice); });
    });
    if (bought.empty()) {
        return false;
    }
    // Stops further orders while the stars fly, and tells StartTutorial that it comes too late.
    _clicks.clear();
    Forget(PurchaseAsync(std::move(bought), effect, LifetimeToken()), Log, LifetimeToken());
    return true;
}

// Only shows what has been paid and stored already, then hands the items over in the result.
Task<> BuySceneItemPopupController::PurchaseAsync(std::vector<SagaItemData> items, BuySceneItemEffectData effect,
                                                  CancellationToken token) {
    int price = 0;
    for (const auto& item : items) {
        // Limiting each price first keeps the sum small, and ShowPaymentAsync limits the sum
        // again. If the limit were 10, prices of 4 and 25 would add up to 14, and 10 stars would
        // fly.
        price += std::min(item.StarsPrice, MaxFlyingStars);
    }
    // If the animation fails, the bought items still have to appear on the island.
    co_await TryAsync(ShowPaymentAsync(price, effect, token), Log, token);
    Leave({BuySceneItemResult::PurchaseItemsRequested, std::move(items)});
}

Task<> BuySceneItemPopupController::ShowPaymentAsync(int price, BuySceneItemEffectData effect,
                                                     CancellationToken token) {
    const auto count = std::min(price, MaxFlyingStars);
    std::vector<Task<>> stars;
    // Flights overlap: each star sets off after a short delay, while earlier ones may still be in
    // the air. With a count of 3, the star at i = 2 is the last. A price of 0 sends none.
    for (int i = 0; i < count; i++) {
        stars.push_back(FlyStarAsync(effect, i + 1 == count, token));
        co_await Delay(DelayBetweenStarsSeconds, token);
    }
    co_await WhenAll(std::move(stars));
    // Fills the slider only when the island has nothing left to buy; after a smaller purchase it
    // isn't moved here.
    if (_scene->HasScene() && !_scene->HasUnpurchasedItems()) {
        const auto total = _scene->AllItemsCount();
        co_await _view->UpdateSliderAsync(total, total, token);
    }
}

Task<> BuySceneItemPopupController::FlyStarAsync(BuySceneItemEffectData effect, bool isLast, CancellationToken token) {
    co_await _view->SpendStarAsync(effect.EffectPoint, token);
    // Each star that lands starts the reaction anew.
    std::exchange(_reaction, CancellationSource(token)).Cancel();
    // Taken at once, because the next star to land replaces _reaction.
    const auto reaction = _reaction.Token();
    auto hit = effect.Reaction->PlayOnItemCompleteAnimationAsync(reaction);
    auto end = isLast ? effect.Reaction->PlayOnAllItemsCompleteAnimationAsync(reaction) : ReadyTask();
    // Being cut short by the next star is the normal course, so it must not fail the whole
    // payment.
    co_await Quietly(WhenAll(std::move(hit), std::move(end)));
}

void BuySceneItemPopupController::OnStars() {
    // During the tutorial for buying everything, a click here would lead the player away from the
    // button that is being taught.
    if (Args().Options.CanOpenNeedStars && !_isBuyAllTutorial) {
        _analytics->TrackAction(UiScreens::SagaItemsPopup, UiButtons::Stars);
        Forget(ShowNeedStarsAsync(LifetimeToken()), Log, LifetimeToken());
    }
}

Task<> BuySceneItemPopupController::ShowNeedStarsAsync(CancellationToken token) {
    const auto answer = co_await _showPopup->ShowAsync<NeedStarsPopupController>(token, {.HideActiveScreen = false});
    if (answer == NeedStarsPopupResult::PlayClicked) {
        // The popup may have been stopped while the player was answering; then it must not be
        // closed once more.
        token.ThrowIfCancelled();
        // Unlike Leave, this doesn't set _isLeaving, so OnPanelHidden won't remove the backdrop.
        CloseAtOnce(BuySceneItemPopupResult{BuySceneItemResult::BuyCardsScreenRequested});
    }
}

void BuySceneItemPopupController::OnScenes() {
    _analytics->TrackAction(UiScreens::SagaItemsPopup, UiButtons::Scenes);
    CloseAtOnce(BuySceneItemPopupResult{BuySceneItemResult::ViewSceneRequested});
}

void BuySceneItemPopupController::OnClose() {
    _analytics->TrackAction(UiScreens::SagaItemsPopup, UiButtons::Close);
    Leave({BuySceneItemResult::Closed});
}

// The common way out after a purchase, a refused order or a click on the close button. The flag
// has to be set before Close, since hiding the panel is what makes OnPanelHidden read it.
void BuySceneItemPopupController::Leave(BuySceneItemPopupResult result) {
    _isLeaving = true;
    _clicks.clear();
    Close(std::move(result));
}

// Removes the backdrop when the panel has gone, so that the island is seen while the daughter is still leaving.
void BuySceneItemPopupController::OnPanelHidden() {
    // A panel hidden for another reason keeps its backdrop.
    if (_isLeaving) {
        Forget(_backdrop->PopAsync(), Log, LifetimeToken());
    }
}

}  // namespace Kavo::Features::Saga
