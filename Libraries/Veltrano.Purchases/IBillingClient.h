#pragma once

#include "Libraries/Veltrano.Purchases/BillingModels.h"

namespace Veltrano::Purchases::GooglePlay {

// A store. A refusal is a result with another code than Ok; only a broken connection to the store throws. Answers may
// come on any thread.
class IBillingClient {
public:
    virtual ~IBillingClient() = default;

    // Raised when a purchase has ended in the store's sheet, or was paid outside of the game.
    virtual Event<PurchasesBillingResult>& PurchasesUpdated() = 0;

    virtual GooglePlay::ConnectionState ConnectionState() const = 0;
    // Has to be called first. A closed client can't connect again.
    virtual Task<BillingResult> StartConnection() = 0;
    // The purchases of this type that aren't consumed.
    virtual Task<PurchasesBillingResult> QueryPurchasesAsync(std::string productType) = 0;
    // Opens the store's sheet, and tells whether that worked. PurchasesUpdated is raised with the outcome of the
    // purchase, perhaps before this returns.
    virtual BillingResult LaunchBillingFlow(BillingFlowParams billingParameters) = 0;
    virtual Task<AcknowledgePurchaseResult> AcknowledgePurchase(std::string purchaseToken) = 0;
    // Uses the purchase up, so that the product can be bought again.
    virtual Task<ConsumePurchaseResult> ConsumeAsync(std::string purchaseToken) = 0;
    virtual Task<QueryProductDetailsResult> QueryProductDetailsAsync(std::vector<std::string> productIds,
                                                                     std::string productType) = 0;
};

}  // namespace Veltrano::Purchases::GooglePlay
