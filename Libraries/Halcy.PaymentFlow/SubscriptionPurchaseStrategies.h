#pragma once

#include "Libraries/Halcy.PaymentFlow/GooglePlayProducts.h"
#include "Libraries/Halcy.PaymentFlow/SubscriptionStateDataProvider.h"

namespace Halcy::PaymentFlow {

// Which offer of a subscription is bought, and how it takes the place of another one.
class ISubscriptionPurchaseStrategy {
public:
    virtual ~ISubscriptionPurchaseStrategy() = default;

    // Empty if there is none.
    virtual std::optional<GooglePlay::SubscriptionOfferDetails> GetPreferredSubscriptionOffer(
        const GooglePlay::ProductDetails& productDetails) = 0;
    // The store may not know the current product any more. The offer is the preferred one.
    virtual Task<GooglePlay::ReplacementMode> GetReplacementMode(
        GooglePlay::Purchase currentPurchase, std::optional<GooglePlay::ProductDetails> currentProductDetails,
        GooglePlay::ProductDetails newProductDetails, std::optional<GooglePlay::SubscriptionOfferDetails> newOffer,
        CancellationToken token) = 0;
};

// Takes a free trial before the plain plan, and compares the levels and periods of both plans.
class DefaultSubscriptionPurchaseStrategy : public Object, public ISubscriptionPurchaseStrategy {
public:
    std::optional<GooglePlay::SubscriptionOfferDetails> GetPreferredSubscriptionOffer(
        const GooglePlay::ProductDetails& productDetails) override;
    Task<GooglePlay::ReplacementMode> GetReplacementMode(
        GooglePlay::Purchase currentPurchase, std::optional<GooglePlay::ProductDetails> currentProductDetails,
        GooglePlay::ProductDetails newProductDetails, std::optional<GooglePlay::SubscriptionOfferDetails> newOffer,
        CancellationToken token) override;

protected:
    // Of these products, in their order; empty if one isn't known.
    virtual Task<std::vector<std::int32_t>> GetSubscriptionPlanLevels(std::vector<std::string> productIds,
                                                                      CancellationToken token) = 0;
};

// With the levels that the subscription service gives the plans.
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
