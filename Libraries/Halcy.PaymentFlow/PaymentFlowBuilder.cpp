/*
 * Wires store facades, transactions facades and subscription data into payment flows, and
 * implements what the flows do themselves. Purchases run through PaymentFlowService, which gets
 * one facade for the store and one for the transactions. Product requests bypass that service:
 * they go through GetMarketProducts() of the concrete flow, and the shared base class then checks
 * the answer and translates errors.
 */
#include "Libraries/Halcy.PaymentFlow/PaymentFlowBuilder.h"

#include "Libraries/Halcy.PaymentFlow/BeatwellExtension.h"
#include "Libraries/Halcy.PaymentFlow/FakePurchaseServiceFacade.h"
#include "Libraries/Halcy.PaymentFlow/OfferTransactionsFacadeDecorator.h"
#include "Libraries/Veltrano.Purchases/BillingClientRetryDecorator.h"

namespace Halcy::PaymentFlow {

using Beatwell::Abstractions::BeatwellManager::Publish;
using Payments::Android::AndroidPaymentsApiService;
using Payments::SubscriptionPaymentService::SubscriptionPaymentApiService;

// A price of 0 counts as suspicious, and so does a title made of blanks. The result only triggers
// a trace event; GetProducts() still returns the product.
static bool IsProductSuspicious(const PurchasableProduct& product) {
    return Text::Trim(product.Title).empty() || Text::Trim(product.FormattedPrice).empty() ||
           Text::Trim(product.PriceCurrencyCode).empty() || product.PriceAmount <= 0;
}

static Ref<ITransactionsFacade> WithOffers(const PaymentFlowBuilder& builder, Ref<ITransactionsFacade> transactions) {
    if (!builder.SupportOffers) {
        return transactions;
    }
    return Make<OfferTransactionsFacadeDecorator>(
        std::move(transactions),
        Make<PersonalOffers::PersonalOffersClient>(builder.BaseUrl, builder.AuthorizedHttpService));
}

static Ref<SubscriptionStateDataProvider> SubscriptionsWith(const PaymentFlowBuilder& builder,
                                                            const char* merchantType) {
    return Make<SubscriptionStateDataProvider>(
        Make<SubscriptionPaymentApiService>(builder.BaseUrl, builder.AuthorizedHttpService), merchantType,
        builder.GetSessionToken);
}

Ref<GooglePlayPaymentFlow> PaymentFlowBuilder::BuildGooglePlayPaymentFlow(
    Ref<ISubscriptionPurchaseStrategy> strategy, Ref<GooglePlay::IBillingClient> billingClient) const {
    // Set only if the caller passed no client. The flow receives it and disposes it later. A
    // client from the caller is used as it is, without the retry decorator, and leaves this null.
    const auto ownClient = billingClient ? nullptr : GoogleBillingClient;
    if (ownClient) {
        billingClient = Make<GooglePlay::BillingClientRetryDecorator>(ownClient->BillingClient({}), 2, 500, Delays);
    }
    if (!billingClient) {
        throw ArgumentError("billingClient", "There is no store to buy from.");
    }
    const auto subscriptions = SubscriptionsWith(*this, "Google");
    // A strategy from the caller is used even if SupportSubscriptions is off. With neither, the
    // store facade gets null and can't sell subscriptions.
    if (!strategy && SupportSubscriptions) {
        strategy = Make<PaymentFlowSubscriptionPurchaseStrategy>(subscriptions);
    }
    // The service buys through the decorator below, while the flow loads products and exposes
    // PurchasesUpdated() from this object directly. Both have to share the one instance.
    const auto store = Make<GooglePlayPurchaseServiceFacade>(std::move(billingClient), std::move(strategy));
    const auto knowingStore = Make<GooglePlayPurchaseServiceFacadeDecorator>(
        store, GetSessionToken, Make<AndroidPaymentsApiService>(BaseUrl, AuthorizedHttpService));
    const auto transactions = WithOffers(
        *this, Make<GooglePlayTransactionsFacade>(BaseUrl, AuthorizedHttpService, Delays, CustomServiceConfiguration));
    return Make<GooglePlayPaymentFlow>(Make<PaymentFlowService>(knowingStore, transactions), subscriptions, store,
                                       ownClient);
}

Ref<IpsPaymentFlow> PaymentFlowBuilder::BuildIpsPaymentFlow() const {
    const auto transactions = WithOffers(
        *this, Make<IpsTransactionsFacade>(BaseUrl, AuthorizedHttpService, Delays, CustomServiceConfiguration));
    return Make<IpsPaymentFlow>(Make<PaymentFlowService>(Make<IpsPurchaseServiceFacade>(), transactions),
                                SubscriptionsWith(*this, "InternalVeltranoCurrencyMerchant"), GetFakeProducts);
}

void GooglePlayPaymentFlow::Dispose() {
    if (_ownClient) {
        _ownClient->Dispose();
    }
    _store->Dispose();
}

Task<std::vector<PurchasableProduct>> PaymentFlowBase::GetProducts(std::vector<std::string> productNames,
                                                                   CancellationToken token) {
    // Settled() holds a failure back as a value, so the switch to the main thread comes before any
    // throw. The names are copied into the call because they are compared and reported below.
    auto loaded = co_await Settled(GetMarketProducts(productNames, std::move(token)));
    co_await MainThread();
    if (!loaded.IsCompleted()) {
        // Callers have to handle one exception type only: an error that already has it passes
        // unchanged, and others are wrapped with their text and the original error.
        if (As<PurchasingUnavailableException>(loaded.Error())) {
            loaded.Rethrow();
        }
        const auto* known = As<std::exception>(loaded.Error());
        throw PurchasingUnavailableException(known ? known->what() : "", loaded.Error());
    }
    auto products = loaded.Value();
    // Only the counts are compared. If three names were requested and two products came back, the
    // event carries all three names and the two loaded ones.
    if (products.size() != productNames.size()) {
        std::vector<std::string> loadedNames;
        std::ranges::transform(products, std::back_inserter(loadedNames), &PurchasableProduct::ProductId);
        Publish(std::make_shared<MissingProductsInLoadRequestEvent>(std::move(productNames), std::move(loadedNames)));
    }
    for (const auto& product : products) {
        if (IsProductSuspicious(product)) {
            auto event = std::make_shared<SuspiciousProductLoadedEvent>();
            event->product = product;
            event->original_type = ProductTypeName();
            Publish(std::move(event));
        }
    }
    co_return products;
}

Task<bool> PaymentFlowBase::ForceFulfill(std::string productId) {
    const auto store = _service->PurchaseServiceFacade();
    const auto purchases = co_await store->GetRecoverablePurchases({});
    const auto purchase = std::ranges::find(purchases, productId, &BasePurchase::ProductId);
    // The end check comes first, so an unknown product gives false without a call to the store. If
    // several purchases share the id, only the first is fulfilled.
    const auto isFulfilled = purchase != purchases.end() && co_await store->FulfillPurchase(*purchase, {});
    co_await MainThread();
    co_return isFulfilled;
}

}  // namespace Halcy::PaymentFlow
