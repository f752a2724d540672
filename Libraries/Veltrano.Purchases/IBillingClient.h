#pragma once

#include "Libraries/Veltrano.Purchases/BillingModels.h"

namespace Veltrano::Purchases::GooglePlay {

// A store. What it refuses comes back as a result with another code than Ok; only a broken connection to it throws.
// Answers come on any thread.
class IBillingClient {
public:
    virtual ~IBillingClient() = default;

    // What became of a purchase, and what was paid outside of the game.
    virtual Event<PurchasesBillingResult>& PurchasesUpdated() = 0;

    virtual GooglePlay::ConnectionState ConnectionState() const = 0;
    // First of all. One that is closed never connects again.
    virtual Task<BillingResult> StartConnection() = 0;
    // What was paid and isn't consumed, by the type of product.
    virtual Task<PurchasesBillingResult> QueryPurchasesAsync(std::string productType) = 0;
    // Tells whether the store's sheet came up. Its outcome is told by PurchasesUpdated, maybe before this returns.
    virtual BillingResult LaunchBillingFlow(BillingFlowParams billingParameters) = 0;
    virtual Task<AcknowledgePurchaseResult> AcknowledgePurchase(std::string purchaseToken) = 0;
    // Then it can be bought again.
    virtual Task<ConsumePurchaseResult> ConsumeAsync(std::string purchaseToken) = 0;
    virtual Task<QueryProductDetailsResult> QueryProductDetailsAsync(std::vector<std::string> productIds,
                                                                     std::string productType) = 0;
};

}  // namespace Veltrano::Purchases::GooglePlay
