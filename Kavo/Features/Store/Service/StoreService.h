/*
 * Implements the store's service on top of the feature's configuration and saved state, the
 * payment command and the balance and reward services. It keeps little itself: offers are read
 * from the configuration and purchase counts from the state at each call, so a change in either
 * shows at once. Its own fields hold only the purchase under way and the visibility of the
 * power-up panel, and none of them is saved.
 */
#pragma once

#include "Kavo/Features/Payments/IBuyProductCommand.h"
#include "Kavo/Features/Payments/IPurchaseRecoveryService.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"
#include "Kavo/Features/Store/Service/IStoreService.h"
#include "Kavo/Features/Store/StoreFeature.h"

namespace Kavo::Features::Store {

class StoreService final : public Object, public IStoreService, public Payments::IRecoveredPurchaseObserver {
public:
    StoreService(Ref<StoreFeatureConfiguration> config, Ref<StoreFeatureState> state,
                 Ref<Payments::IBuyProductCommand> buyProduct, Ref<SkuSystem::IBalanceService> balances,
                 Ref<SkuSystem::IPendingBalanceService> pending, Ref<SkuSystem::IRewardClaimService> claims,
                 Ref<SkuSystem::IRewardsRegistry> rewards, Ref<SkuSystem::IBalanceContext> context)
        : _config(std::move(config)),
          _state(std::move(state)),
          _buyProduct(std::move(buyProduct)),
          _balances(std::move(balances)),
          _pending(std::move(pending)),
          _claims(std::move(claims)),
          _rewards(std::move(rewards)),
          _context(std::move(context)) {}

    // These two hand out the events of the configuration and the state themselves, so subscribers
    // depend on the lifetime of those objects, not on anything raised here.
    Event<>& ConfigChanged() override { return _config->Changed(); }
    Event<>& StateChanged() override { return _state->Changed(); }
    Event<std::string>& ItemPurchased() override { return _itemPurchased; }

    Ref<const StoreClientConfigurationDataModel> Config() const override;
    int GetPurchaseCount(const std::string& itemId) const override;
    // The player's coins, without those that are still on their way to the counter.
    int SpendableCoins() const;
    Task<Payments::BuyProductResult> PurchaseAsync(std::string itemId, CancellationToken token) override;

    // Grants no rewards, only counts the purchase and raises ItemPurchased if an offer has this
    // product name.
    void OnPurchaseRecovered(const std::string& productName, std::int64_t transactionTicket) override;

    bool IsPowerUpItemsVisible() const override { return _isPowerUpItemsVisible; }
    Event<bool>& PowerUpItemsVisibilityChanged() override { return _powerUpItemsVisibilityChanged; }
    void InvokePowerUpOffersVisibilityChanged(bool isVisible) override;
    void TogglePowerUpItemsManually() override;
    void ResetPowerUpItemsManualMode() override;

private:
    // Returns the item if it may be bought now, otherwise null.
    const StoreItemDataModel* FindAvailable(const StoreClientConfigurationDataModel& config,
                                            const std::string& itemId) const;
    // Throws an ArgumentError for an item sold for money whose page attribute id is no number.
    Payments::BuyProductRequest RequestOf(const StoreItemDataModel& item);
    // Gives back whether the coins were taken. The earlier check in PurchaseAsync doesn't replace
    // this answer, as the balance may have changed since.
    bool TrySpendCoins(int price) const;
    void Count(const std::string& itemId);
    // Returns the id of the claimed reward, or nothing if skus is empty; then nothing was counted,
    // claimed or raised either.
    std::optional<std::string> Grant(const std::string& itemId, const std::vector<SkuItemDataModel>& skus,
                                     const std::string& sourceId);
    // The one place that changes the visible state, so that the event is raised for real changes
    // only.
    void ShowPowerUpItems(bool isVisible);

    Ref<StoreFeatureConfiguration> _config;
    Ref<StoreFeatureState> _state;
    Ref<Payments::IBuyProductCommand> _buyProduct;
    Ref<SkuSystem::IBalanceService> _balances;
    Ref<SkuSystem::IPendingBalanceService> _pending;
    Ref<SkuSystem::IRewardClaimService> _claims;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<SkuSystem::IBalanceContext> _context;
    Event<std::string> _itemPurchased;
    Event<bool> _powerUpItemsVisibilityChanged;
    // True from the moment a purchase has passed its checks until the payment command is done,
    // whatever the result.
    bool _isPurchaseInProgress = false;
    bool _isPowerUpItemsVisible = false;
    // What the cards last asked for. In manual mode it may differ from what is visible, and
    // ResetPowerUpItemsManualMode goes back to it.
    bool _isAutoPowerUpItemsVisible = false;
    bool _isPowerUpItemsManual = false;
};

}  // namespace Kavo::Features::Store
