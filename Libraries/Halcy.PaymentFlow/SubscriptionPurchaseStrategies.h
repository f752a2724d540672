#pragma once

#include "Libraries/Halcy.PaymentFlow/GooglePlayProducts.h"
#include "Libraries/Halcy.PaymentFlow/SubscriptionStateDataProvider.h"

namespace Halcy::PaymentFlow {

// Decides which offer of a subscription is bought, and how a new subscription replaces an old one.
class ISubscriptionPurchaseStrategy {
public:
    virtual ~ISubscriptionPurchaseStrategy() = default;

    // The offer to buy; empty if the subscription has none.
    virtual std::optional<GooglePlay::SubscriptionOfferDetails> GetPreferredSubscriptionOffer(
        const GooglePlay::ProductDetails& productDetails) = 0;
    // How the store replaces the current subscription. The store may no longer know its product. The offer is the
    // preferred one.
    virtual Task<GooglePlay::ReplacementMode> GetReplacementMode(
        GooglePlay::Purchase currentPurchase, std::optional<GooglePlay::ProductDetails> currentProductDetails,
        GooglePlay::ProductDetails newProductDetails, std::optional<GooglePlay::SubscriptionOfferDetails> newOffer,
        CancellationToken token) = 0;
};

// Prefers offers with a free trial. How a plan replaces another depends on the levels and periods of the two.
class DefaultSubscriptionPurchaseStrategy : public Object, public ISubscriptionPurchaseStrategy {
public:
    std::optional<GooglePlay::SubscriptionOfferDetails> GetPreferredSubscriptionOffer(
        const GooglePlay::ProductDetails& productDetails) override;
    Task<GooglePlay::ReplacementMode> GetReplacementMode(
        GooglePlay::Purchase currentPurchase, std::optional<GooglePlay::ProductDetails> currentProductDetails,
        GooglePlay::ProductDetails newProductDetails, std::optional<GooglePlay::SubscriptionOfferDetails> newOffer,
        CancellationToken token) override;

protected:
    // The levels of these products' plans, in the same order; empty if one of them is unknown.
    virtual Task<std::vector<std::int32_t>> GetSubscriptionPlanLevels(std::vector<std::string> productIds,
                                                                      CancellationToken token) = 0;
};

// Asks the subscription service for the plans' levels.
class PaymentFlowSubscriptionPurchaseStrategy final : public DefaultSubscriptionPurchaseStrategy {
public:
    explicit PaymentFlowSubscriptionPurchaseStrategy(Ref<SubscriptionStateDataProvider> subscriptions)
        : _subscriptions(std::move(subscriptions)) {}

protected:
    Task<std::vector<std::int32_t>> GetSubscriptionPlanLevels(std::vector<std::string> productIds,
                                                              CancellationToken token) override;

private:
    const Ref<SubscriptionStateDataProvider> _subscriptions;
};

}  // namespace Halcy::PaymentFlow
