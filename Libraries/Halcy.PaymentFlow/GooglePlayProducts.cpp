#include "Libraries/Halcy.PaymentFlow/GooglePlayProducts.h"

#include "Libraries/Halcy.Payments/SubscriptionPaymentApiService.h"

namespace Halcy::PaymentFlow {

using GooglePlay::PricingPhase;
using GooglePlay::ProductDetails;
using GooglePlay::SubscriptionOfferDetails;

static bool IsFree(const PricingPhase& phase) {
    return phase.PriceAmountMicros == 0;
}

template <class TPriced>
static void SetPrice(PurchasableProduct& product, const TPriced& priced) {
    product.FormattedPrice = priced.FormattedPrice;
    product.PriceAmount = Decimal::FromUnits(priced.PriceAmountMicros, 6);
    product.PriceCurrencyCode = priced.PriceCurrencyCode;
}

ProductType ProductTypeOf(std::string_view storeType) {
    return storeType == GooglePlay::SubscriptionProduct ? ProductType::Subscription : ProductType::Consumable;
}

Ref<GooglePlayPurchase> GooglePlayPurchase::FromPurchase(GooglePlay::Purchase original, std::string_view productType) {
    auto purchase = std::make_shared<GooglePlayPurchase>();
    purchase->ProductId = original.Products.empty() ? "" : original.Products.front();
    purchase->ProductType = ProductTypeOf(productType);
    purchase->Status =
        original.State == GooglePlay::PurchaseState::Pending ? PurchaseStatus::Pending : PurchaseStatus::Purchased;
    purchase->OriginalPurchase = std::move(original);
    return purchase;
}

PurchasableProduct ToProduct(const ProductDetails& details) {
    PurchasableProduct product{
        .ProductId = details.ProductId, .Title = details.Name, .ProductType = ProductTypeOf(details.ProductType)};
    if (product.ProductType == ProductType::Consumable) {
        if (details.OneTimePurchaseOffer) {
            SetPrice(product, *details.OneTimePurchaseOffer);
        }
        return product;
    }
    const auto* plan = ProductDetailsExtension::GetBasePlanSubscriptionOffer(details);
    if (plan && !plan->PricingPhases.empty()) {
        SetPrice(product, plan->PricingPhases.front());
        product.SubscriptionPeriod = BillingPeriodAsTimeSpan(plan->PricingPhases.front());
    }
    if (const auto* trial = ProductDetailsExtension::GetFreeTrialSubscriptionOffer(details)) {
        product.FreeTrialDuration = BillingPeriodAsTimeSpan(*std::ranges::find_if(trial->PricingPhases, IsFree));
    }
    return product;
}

namespace ProductDetailsExtension {

static const SubscriptionOfferDetails* FindOffer(const ProductDetails& details,
                                                 bool (*isWanted)(const SubscriptionOfferDetails& offer)) {
    const auto& offers = details.SubscriptionOfferDetailsList;
    const auto found = std::ranges::find_if(offers, isWanted);
    return found == offers.end() ? nullptr : &*found;
}

const SubscriptionOfferDetails* GetBasePlanSubscriptionOffer(const ProductDetails& details) {
    return FindOffer(details, [](const auto& offer) { return !offer.OfferId; });
}

const SubscriptionOfferDetails* GetFreeTrialSubscriptionOffer(const ProductDetails& details) {
    return FindOffer(
        details, [](const auto& offer) { return offer.OfferId && std::ranges::any_of(offer.PricingPhases, IsFree); });
}

}  // namespace ProductDetailsExtension

TimeSpan BillingPeriodAsTimeSpan(const PricingPhase& phase) {
    return Payments::IsoPeriodConverter::PeriodToTimeSpan(phase.BillingPeriod);
}

}  // namespace Halcy::PaymentFlow
