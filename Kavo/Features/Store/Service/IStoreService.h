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
    // The id of the item, once its rewards are granted.
    virtual Event<std::string>& ItemPurchased() = 0;

    // Null while the server offers nothing.
    virtual Ref<const StoreClientConfigurationDataModel> Config() const = 0;
    virtual int GetPurchaseCount(const std::string& itemId) const = 0;
    // Refused while another purchase goes on, for what isn't offered or was bought often enough, and for too few coins.
    virtual Task<Payments::BuyProductResult> PurchaseAsync(std::string itemId, CancellationToken token) = 0;

    // The panel that tells how many power-ups the player has. It comes with the cards that sell them, unless the player
    // has opened or closed it.
    virtual bool IsPowerUpItemsVisible() const = 0;
    virtual Event<bool>& PowerUpItemsVisibilityChanged() = 0;
    virtual void InvokePowerUpOffersVisibilityChanged(bool isVisible) = 0;
    virtual void TogglePowerUpItemsManually() = 0;
    virtual void ResetPowerUpItemsManualMode() = 0;
};

}  // namespace Kavo::Features::Store
