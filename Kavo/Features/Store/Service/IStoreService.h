#pragma once

#include "Kavo/Features/Payments/BuyProductRequest.h"
#include "Kavo/Features/Store/Api/StoreDataModels.h"

namespace Kavo::Features::Store {

// What the store offers and what the player has bought, for all views of it.
class IStoreService {
public:
    virtual ~IStoreService() = default;

    virtual Event<>& ConfigChanged() = 0;
    virtual Event<>& StateChanged() = 0;
    // Raised with the item's id, once its rewards are granted.
    virtual Event<std::string>& ItemPurchased() = 0;

    // Null while the server offers nothing.
    virtual Ref<const StoreClientConfigurationDataModel> Config() const = 0;
    virtual int GetPurchaseCount(const std::string& itemId) const = 0;
    // Refuses while another purchase goes on, for an item that isn't offered or is sold out, and for too few coins.
    virtual Task<Payments::BuyProductResult> PurchaseAsync(std::string itemId, CancellationToken token) = 0;

    // About the panel that shows how many power-ups the player has. It comes with the cards that sell power-ups, unless
    // the player has opened or closed it himself.
    virtual bool IsPowerUpItemsVisible() const = 0;
    virtual Event<bool>& PowerUpItemsVisibilityChanged() = 0;
    virtual void InvokePowerUpOffersVisibilityChanged(bool isVisible) = 0;
    virtual void TogglePowerUpItemsManually() = 0;
    virtual void ResetPowerUpItemsManualMode() = 0;
};

}  // namespace Kavo::Features::Store
