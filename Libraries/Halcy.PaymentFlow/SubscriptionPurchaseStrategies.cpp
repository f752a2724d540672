#include "Libraries/Halcy.PaymentFlow/SubscriptionPurchaseStrategies.h"

#include "Libraries/Halcy.PaymentFlow/Exceptions.h"

namespace Halcy::PaymentFlow {

using GooglePlay::ProductDetails;
using GooglePlay::ReplacementMode;
using GooglePlay::SubscriptionOfferDetails;
using ProductDetailsExtension::GetBasePlanSubscriptionOffer;
using ProductDetailsExtension::GetFreeTrialSubscriptionOffer;

std::optional<SubscriptionOfferDetails> DefaultSubscriptionPurchaseStrategy::GetPreferredSubscriptionOffer(
    const ProductDetails& productDetails) {
    const auto* trial = GetFreeTrialSubscriptionOffer(productDetails);
    const auto* offer = trial ? trial : GetBasePlanSubscriptionOffer(productDetails);
    return offer ? std::optional(*offer) : std::nullopt;
}

Task<ReplacementMode> DefaultSubscriptionPurchaseStrategy::GetReplacementMode(
    GooglePlay::Purchase, std::optional<ProductDetails> currentProductDetails, ProductDetails newProductDetails,
    std::optional<SubscriptionOfferDetails>, CancellationToken token) {
    const auto* currentPlan = currentProductDetails ? GetBasePlanSubscriptionOffer(*currentProductDetails) : nullptr;
    const auto* newPlan = GetBasePlanSubscriptionOffer(newProductDetails);
    if (!currentPlan || !newPlan) {
        co_return ReplacementMode::WithTimeProration;
    }
    auto asked = co_await Settled(
        GetSubscriptionPlanLevels({currentProductDetails->ProductId, newProductDetails.ProductId}, std::move(token)));
    if (asked.IsFailed() && !As<PurchasingUnavailableException>(asked.Error())) {
        const auto* known = As<std::exception>(asked.Error());
        throw PurchasingUnavailableException(
            "Can't determine subscription plan levels. " + std::string(known ? known->what() : ""), asked.Error());
    }
    const auto levels = asked.Value();
    if (levels.size() != 2 || currentPlan->PricingPhases.empty() || newPlan->PricingPhases.empty()) {
        co_return ReplacementMode::WithTimeProration;
    }
    const auto currentPeriod = BillingPeriodAsTimeSpan(currentPlan->PricingPhases.front());
    const auto newPeriod = BillingPeriodAsTimeSpan(newPlan->PricingPhases.front());
    if (levels[0] == levels[1] && currentPeriod < newPeriod) {
        co_return ReplacementMode::ChargeFullPrice;
    }
    if (levels[0] > levels[1] && currentPeriod <= newPeriod) {
        co_return ReplacementMode::ChargeProratedPrice;
    }
    co_return ReplacementMode::WithTimeProration;
}

Task<std::vector<std::int32_t>> PaymentFlowSubscriptionPurchaseStrategy::GetSubscriptionPlanLevels(
    std::vector<std::string> productIds, CancellationToken token) {
    const auto state = co_await _subscriptions->GetSubscriptionState(std::move(token));
    std::vector<std::int32_t> levels;
    for (const auto& productId : productIds) {
        const auto& plans = state.AvailableSubscriptionPlans;
        const auto plan = std::ranges::find_if(plans, [&](const auto& candidate) {
            return std::ranges::any_of(candidate.Products,
                                       [&](const auto& product) { return product.ProductId == productId; });
        });
        if (plan == plans.end() || plan->Level < 0) {
            co_return std::vector<std::int32_t>();
        }
        levels.push_back(plan->Level);
    }
    co_return levels;
}

}  // namespace Halcy::PaymentFlow
