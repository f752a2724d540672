#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/IPopupBackdrop.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/Ftue/IFtueProgressService.h"
#include "Kavo/Features/Saga/Commands/SagaSaveCommand.h"
#include "Kavo/Features/Saga/Providers/SagaSceneDataProvider.h"
#include "Kavo/Features/Saga/ShowBuySceneItemsController.h"
#include "Kavo/Features/Saga/Views/BuySceneItemPopupView.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::Saga {

struct BuySceneItemPopupArguments {
    ShowBuySceneItemsArguments Options;
    // The items bought when the popup was shown before: they leave the list now.
    std::vector<std::string> PurchasedItemsIds;

    bool operator==(const BuySceneItemPopupArguments&) const = default;
};

struct BuySceneItemPopupResult {
    BuySceneItemResult Result = BuySceneItemResult::Undefined;
    std::vector<SagaItemData> PurchasedItems;
};

// Lists what can be built now. It closes with a purchase: whoever opened it lets the items appear on the island, and
// opens it again.
class BuySceneItemPopupController final
    : public SuspendableViewController<BuySceneItemPopupArguments, BuySceneItemPopupResult> {
public:
    static constexpr int MaxFlyingStars = 10;
    static constexpr double DelayBetweenStarsSeconds = 0.15;

    BuySceneItemPopupController(Ref<UIPlaceholder> placeholder, Ref<ISagaProgressionModel> progression,
                                Ref<SkuSystem::IBalanceService> balances, Ref<SagaSaveCommand> save,
                                Ref<IShowPopupControllerCommand> showPopup, Ref<Ftue::IFtueProgressService> ftue,
                                Ref<SagaSceneDataProvider> scene, Ref<SkuSystem::IRewardsRegistry> rewards,
                                Ref<SkuSystem::IBalanceContext> balanceContext, Ref<IUiAnalyticsTracker> analytics,
                                Ref<IPopupBackdrop> backdrop)
        : _placeholder(std::move(placeholder)),
          _progression(std::move(progression)),
          _balances(std::move(balances)),
          _save(std::move(save)),
          _showPopup(std::move(showPopup)),
          _ftue(std::move(ftue)),
          _scene(std::move(scene)),
          _rewards(std::move(rewards)),
          _balanceContext(std::move(balanceContext)),
          _analytics(std::move(analytics)),
          _backdrop(std::move(backdrop)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    void OnStop() override;
    void Setup(const Ref<const BuySceneItemIcons>& icons);
    // Returns the rows of the list, in the order in which the player has first seen them. `newIds` gets those that he
    // sees for the first time.
    std::vector<SagaItemData> RevealItems(std::vector<std::string>& newIds);
    void Subscribe();
    void StartTutorial();
    void EnsureStarsForTutorial();

    void OnItem(const SagaItemData& item, const BuySceneItemEffectData& effect);
    void OnBuyAll();
    void OnStars();
    void OnScenes();
    void OnClose();
    void OnPanelHidden();
    // Returns false if nothing was bought.
    bool Buy(const std::vector<SagaItemData>& items, const BuySceneItemEffectData& effect);
    void Leave(BuySceneItemPopupResult result);

    Task<> PurchaseAsync(std::vector<SagaItemData> items, BuySceneItemEffectData effect, CancellationToken token);
    Task<> ShowPaymentAsync(int price, BuySceneItemEffectData effect, CancellationToken token);
    Task<> FlyStarAsync(BuySceneItemEffectData effect, bool isLast, CancellationToken token);
    Task<> ShowNeedStarsAsync(CancellationToken token);

    bool CanPayAll() const {
        return _scene->HasUnpurchasedItems() &&
               _balances->GetBalance(SkuId::Stars) >= _scene->UnpurchasedItemsPriceInStars();
    }

    Ref<UIPlaceholder> _placeholder;
    Ref<ISagaProgressionModel> _progression;
    Ref<SkuSystem::IBalanceService> _balances;
    Ref<SagaSaveCommand> _save;
    Ref<IShowPopupControllerCommand> _showPopup;
    Ref<Ftue::IFtueProgressService> _ftue;
    Ref<SagaSceneDataProvider> _scene;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<SkuSystem::IBalanceContext> _balanceContext;
    Ref<IUiAnalyticsTracker> _analytics;
    Ref<IPopupBackdrop> _backdrop;

    Handle<BuySceneItemPopupView> _view;
    std::vector<Subscription> _clicks;
    Subscription _panelHidden;
    CancellationSource _reaction;  // ends the reaction to the last star that has landed
    std::string _sceneId;          // the island whose items are listed
    std::optional<int> _minPrice;  // the lowest price in the list; empty if there is nothing to buy
    bool _hasItemsToHideOrReveal = false;
    bool _isBuyAllTutorial = false;  // a tap on the stars does nothing then
    bool _isLeaving = false;
};

}  // namespace Kavo::Features::Saga
