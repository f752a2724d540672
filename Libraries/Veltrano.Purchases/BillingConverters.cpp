/*
 * Reads Java objects of Google Play's billing library, getter by getter, into plain records. Each
 * public function starts with ToResult, which settles the response code, and then adds what its
 * second argument holds, in several cases only if the code is Ok. Products and purchases are built
 * by the helpers in the unnamed namespace, which call methods on their argument at once and so
 * need an object that isn't null; ElementsOf and the checks before the calls ensure that. Nothing
 * is kept between calls.
 */
#include "Libraries/Veltrano.Purchases/BillingConverters.h"

namespace Veltrano::Purchases::GooglePlay::BillingConverters {

namespace {

// TResult has to derive from BillingResult. A new one starts with the code Ok, so a null answer
// must be set to Error here, or it would pass as a success. DebugMessage stays empty when the code
// is Ok.
template <class TResult>
TResult ToResult(const JavaObject& billingResult) {
    TResult result;
    if (!billingResult) {
        result.ResponseCode = BillingResponseCode::Error;
        return result;
    }
    // A number that the enum doesn't name is kept as it is. 9, for example, counts as a failure,
    // because IsOk() accepts only 0.
    result.ResponseCode = static_cast<BillingResponseCode>(billingResult->Call<std::int32_t>("getResponseCode"));
    if (!result.IsOk()) {
        result.DebugMessage = billingResult->Call<std::string>("getDebugMessage");
    }
    return result;
}

// Calls a getter that returns a Java list of strings. A null list gives an empty vector.
std::vector<std::string> TextsOf(const JavaObject& object, std::string_view method) {
    const auto list = object->Call<JavaObject>(method);
    return list ? list->Call<std::vector<std::string>>("toArray") : std::vector<std::string>();
}

// Fills the three price fields that OneTimePurchaseOfferDetails and PricingPhase have in common. A
// million micros are one unit of the currency, so 4990000 stands for 4.99.
template <class TPriced>
void ReadPrice(const JavaObject& object, TPriced& priced) {
    priced.FormattedPrice = object->Call<std::string>("getFormattedPrice");
    priced.PriceCurrencyCode = object->Call<std::string>("getPriceCurrencyCode");
    priced.PriceAmountMicros = object->Call<std::int64_t>("getPriceAmountMicros");
}

PricingPhase ToPricingPhase(const JavaObject& object) {
    PricingPhase phase;
    ReadPrice(object, phase);
    phase.BillingPeriod = object->Call<std::string>("getBillingPeriod");
    phase.BillingCycleCount = object->Call<std::int32_t>("getBillingCycleCount");
    phase.RecurrenceMode = static_cast<RecurrenceMode>(object->Call<std::int32_t>("getRecurrenceMode"));
    return phase;
}

SubscriptionOfferDetails ToSubscriptionOfferDetails(const JavaObject& object) {
    // OfferId is read with TryCall, so that null stays apart from an empty text. Call would turn
    // both into "".
    SubscriptionOfferDetails offer{.BasePlanId = object->Call<std::string>("getBasePlanId"),
                                   .OfferId = object->TryCall<std::string>("getOfferId"),
                                   .OfferToken = object->Call<std::string>("getOfferToken"),
                                   .OfferTags = TextsOf(object, "getOfferTags")};
    // The phases are wrapped in an object of their own, which holds the list. If it is null, the
    // offer has no phases.
    if (const auto phases = object->Call<JavaObject>("getPricingPhases")) {
        std::ranges::transform(ElementsOf(phases->Call<JavaObject>("getPricingPhaseList")),
                               std::back_inserter(offer.PricingPhases), ToPricingPhase);
    }
    return offer;
}

ProductDetails ToProductDetails(const JavaObject& object) {
    ProductDetails product{.Description = object->Call<std::string>("getDescription"),
                           .Name = object->Call<std::string>("getName"),
                           .ProductType = object->Call<std::string>("getProductType"),
                           .ProductId = object->Call<std::string>("getProductId"),
                           .Title = object->Call<std::string>("getTitle")};
    // The product type decides which kind of offer is read; the other one stays empty. A type that
    // is neither of the two gets no offers at all.
    if (product.ProductType == InAppProduct) {
        if (const auto offer = object->Call<JavaObject>("getOneTimePurchaseOfferDetails")) {
            // emplace() creates the offer and returns a reference to it for ReadPrice to fill. So
            // OneTimePurchaseOffer has a value only if Android gave an offer.
            ReadPrice(offer, product.OneTimePurchaseOffer.emplace());
        }
    } else if (product.ProductType == SubscriptionProduct) {
        std::ranges::transform(ElementsOf(object->Call<JavaObject>("getSubscriptionOfferDetails")),
                               std::back_inserter(product.SubscriptionOfferDetailsList), ToSubscriptionOfferDetails);
    }
    return product;
}

Purchase ToPurchase(const JavaObject& object) {
    Purchase purchase{.OriginalJson = object->Call<std::string>("getOriginalJson"),
                      .Products = TextsOf(object, "getProducts"),
                      .State = static_cast<PurchaseState>(object->Call<std::int32_t>("getPurchaseState")),
                      .PurchaseToken = object->Call<std::string>("getPurchaseToken"),
                      .Signature = object->Call<std::string>("getSignature"),
                      .IsAcknowledged = object->Call<bool>("isAcknowledged"),
                      .OrderId = object->Call<std::string>("getOrderId")};
    // Without identifiers both ids stay empty. If just one of them is null, Call makes that one
    // empty.
    if (const auto identifiers = object->Call<JavaObject>("getAccountIdentifiers")) {
        purchase.AccountIdentifiers = {identifiers->Call<std::string>("getObfuscatedAccountId"),
                                       identifiers->Call<std::string>("getObfuscatedProfileId")};
    }
    return purchase;
}

// Needs an object that isn't null; both callers check that first.
BillingProgram ProgramOf(const JavaObject& details) {
    return static_cast<BillingProgram>(details->Call<std::int32_t>("getBillingProgram"));
}

}  // namespace

BillingResult ToBillingResult(const JavaObject& billingResult) {
    return ToResult<BillingResult>(billingResult);
}

AcknowledgePurchaseResult ToAcknowledgePurchasesResult(const JavaObject& billingResult) {
    return ToResult<AcknowledgePurchaseResult>(billingResult);
}

ConsumePurchaseResult ToConsumePurchasesResult(const JavaObject& billingResult, std::string purchaseToken) {
    auto result = ToResult<ConsumePurchaseResult>(billingResult);
    // Set after a failure too, so the caller can tell which purchase the answer is about.
    result.PurchaseToken = std::move(purchaseToken);
    return result;
}

PurchasesBillingResult ToPurchasesBillingResult(const JavaObject& billingResult, const JavaObject& purchases) {
    auto result = ToResult<PurchasesBillingResult>(billingResult);
    // After a failure the list isn't read, and Purchases stays empty. A null list with an Ok code
    // also gives no purchases.
    if (result.IsOk()) {
        std::ranges::transform(ElementsOf(purchases), std::back_inserter(result.Purchases), ToPurchase);
    }
    return result;
}

std::pair<QueryProductDetailsResult, OrderedMap<std::string, JavaObject>> ToQueryProductDetailsResult(
    const JavaObject& billingResult, const JavaObject& queryProductDetailsResult) {
    auto result = ToResult<QueryProductDetailsResult>(billingResult);
    OrderedMap<std::string, JavaObject> objects;
    // An Ok code without a product result remains Ok, with empty lists. ToResult reads no message
    // for Ok, so it is read here; the check for null is needed because ToResult accepts a null
    // billingResult.
    if (!queryProductDetailsResult || !result.IsOk()) {
        result.DebugMessage = billingResult ? billingResult->Call<std::string>("getDebugMessage") : "";
        return {std::move(result), std::move(objects)};
    }
    for (const auto& object : ElementsOf(queryProductDetailsResult->Call<JavaObject>("getProductDetailsList"))) {
        result.ProductsDetailsList.push_back(ToProductDetails(object));
        // The key is the id just stored in the record, so a lookup by ProductId finds the matching
        // Java object. If an id occurs twice, both records stay in the list, but the map keeps the
        // later object.
        objects[result.ProductsDetailsList.back().ProductId] = object;
    }
    // These products get no entry in the map, only a status code that tells why they are missing.
    for (const auto& object : ElementsOf(queryProductDetailsResult->Call<JavaObject>("getUnfetchedProductList"))) {
        result.UnfetchedProductDetailsList.push_back(
            {object->Call<std::string>("getProductId"), object->Call<std::string>("getProductType"),
             static_cast<ProductStatusCode>(object->Call<std::int32_t>("getStatusCode"))});
    }
    return {std::move(result), std::move(objects)};
}

BillingConfigResult ToBillingConfigResult(const JavaObject& billingResult, const JavaObject& billingConfig) {
    auto result = ToResult<BillingConfigResult>(billingResult);
    if (result.IsOk() && billingConfig) {
        // The country stays empty if Android returns null for it, just as after a failure or
        // without a config.
        result.CountryCode = billingConfig->TryCall<std::string>("getCountryCode");
    }
    return result;
}

BillingProgramAvailabilityDetails ToBillingProgramAvailabilityDetails(const JavaObject& billingResult,
                                                                      const JavaObject& availabilityDetails) {
    auto result = ToResult<BillingProgramAvailabilityDetails>(billingResult);
    // Read whatever the code is, so a refusal can also name its program.
    if (availabilityDetails) {
        result.BillingProgram = ProgramOf(availabilityDetails);
    }
    return result;
}

BillingProgramReportingDetails ToBillingProgramReportingDetails(const JavaObject& billingResult,
                                                                const JavaObject& reportingDetails) {
    auto result = ToResult<BillingProgramReportingDetails>(billingResult);
    if (reportingDetails) {
        result.BillingProgram = ProgramOf(reportingDetails);
    }
    // The token is read only for an Ok code. Once IsOk() is true, billingResult can't be null,
    // because ToResult turns null into Error; the other branch relies on that. After a failure
    // ToResult has already read the message.
    if (result.IsOk() && reportingDetails) {
        result.ExternalTransactionToken = reportingDetails->Call<std::string>("getExternalTransactionToken");
    } else if (result.IsOk()) {
        // Tells why there are no details.
        result.DebugMessage = billingResult->Call<std::string>("getDebugMessage");
    }
    return result;
}

}  // namespace Veltrano::Purchases::GooglePlay::BillingConverters
