#pragma once

#include "Libraries/Halcy.PaymentFlow/Models.h"
#include "Libraries/Veltrano.Purchases/BillingModels.h"

namespace Halcy::PaymentFlow {

namespace GooglePlay = Veltrano::Purchases::GooglePlay;

struct GooglePlayPurchase final : BasePurchase {
    static Ref<GooglePlayPurchase> FromPurchase(GooglePlay::Purchase purchase, std::string_view productType);

    // The store's own record of the purchase, with its proof.
    GooglePlay::Purchase OriginalPurchase;
};

// Reads the store's name of a type: "subs" means a subscription.
ProductType ProductTypeOf(std::string_view storeType);
PurchasableProduct ToProduct(const GooglePlay::ProductDetails& details);

// Find an offer among those of a subscription; null if there is none.
namespace ProductDetailsExtension {

const GooglePlay::SubscriptionOfferDetails* GetBasePlanSubscriptionOffer(const GooglePlay::ProductDetails& details);
const GooglePlay::SubscriptionOfferDetails* GetFreeTrialSubscriptionOffer(const GooglePlay::ProductDetails& details);

}  // namespace ProductDetailsExtension

TimeSpan BillingPeriodAsTimeSpan(const GooglePlay::PricingPhase& phase);

}  // namespace Halcy::PaymentFlow
