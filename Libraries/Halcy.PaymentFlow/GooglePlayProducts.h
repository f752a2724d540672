#pragma once

#include "Libraries/Halcy.PaymentFlow/Models.h"
#include "Libraries/Veltrano.Purchases/BillingModels.h"

namespace Halcy::PaymentFlow {

namespace GooglePlay = Veltrano::Purchases::GooglePlay;

struct GooglePlayPurchase final : BasePurchase {
    static Ref<GooglePlayPurchase> FromPurchase(GooglePlay::Purchase purchase, std::string_view productType);

    // With the store's proof.
    GooglePlay::Purchase OriginalPurchase;
};

// "subs" is a subscription.
ProductType ProductTypeOf(std::string_view storeType);
PurchasableProduct ToProduct(const GooglePlay::ProductDetails& details);

// Offers of a subscription; null if it has no such one.
namespace ProductDetailsExtension {

const GooglePlay::SubscriptionOfferDetails* GetBasePlanSubscriptionOffer(const GooglePlay::ProductDetails& details);
const GooglePlay::SubscriptionOfferDetails* GetFreeTrialSubscriptionOffer(const GooglePlay::ProductDetails& details);

}  // namespace ProductDetailsExtension

TimeSpan BillingPeriodAsTimeSpan(const GooglePlay::PricingPhase& phase);

}  // namespace Halcy::PaymentFlow
