#include "Libraries/Halcy.PaymentFlow/GooglePlayPurchaseServiceFacade.h"

#include "Libraries/Halcy.PaymentFlow/SettledOnMain.h"

namespace Halcy::PaymentFlow {

using GooglePlay::BillingFlowParams;
using GooglePlay::BillingResponseCode;
using GooglePlay::BillingResult;
using GooglePlay::ConnectionState;
using GooglePlay::InAppProduct;
using GooglePlay::ProductDetails;
using GooglePlay::PurchasesBillingResult;
using GooglePlay::SubscriptionProduct;

static void ThrowUnlessOk(const BillingResult& result, const std::string& message) {
    if (!result.IsOk()) {
        throw BillingResponseFailedException(message, result);
    }
}

// Describes a purchase that the store refused or the player cancelled.
static Ref<BasePurchase> FailedPurchase(const std::string& productName, const ProductDetails& details,
                                        const BillingResult& result) {
    auto purchase = std::make_shared<GooglePlayPurchase>();
    purchase->ProductId = productName;
    purchase->ProductType = ProductTypeOf(details.ProductType);
    purchase->Error = Enums::Name(result.ResponseCode);
    purchase->ErrorDescription = result.DebugMessage;
    purchase->Status =
        result.ResponseCode == BillingResponseCode::UserCanceled ? PurchaseStatus::Cancelled : PurchaseStatus::Failed;
    return purchase;
}

// Whether the store reports other products only. While one product's sheet is open, an older purchase may be paid that
// was to be paid later. A purchase without product names may be the one that is waited for.
static bool IsAboutOthers(const PurchasesBillingResult& update, const std::string& productName) {
    return update.IsOk() && !update.Purchases.empty() &&
           std::ranges::none_of(update.Purchases, [&](const GooglePlay::Purchase& purchase) {
               return purchase.Products.empty() || purchase.Covers(productName);
           });
}

void GooglePlayPurchaseServiceFacade::Created() {
    _updates = _billingClient->PurchasesUpdated().Subscribe(
        this, [](GooglePlayPurchaseServiceFacade* self, const PurchasesBillingResult& update) {
            Forget(RunOnMain([weak = Weak<GooglePlayPurchaseServiceFacade>(Self(self)), update] {
                if (const auto held = weak.lock()) {
                    held->OnPurchasesUpdated(update);
                }
            }));
        });
}

void GooglePlayPurchaseServiceFacade::Dispose() {
    _updates.Reset();
    if (const auto waiting = std::exchange(_inflightPurchase, nullptr)) {
        waiting->TryCancel();
    }
}

void GooglePlayPurchaseServiceFacade::OnPurchasesUpdated(const PurchasesBillingResult& update) {
    if (_inflightPurchase && !IsAboutOthers(update, _inflightProduct)) {
        std::exchange(_inflightPurchase, nullptr)->TryComplete(update);
    } else if (update.IsOk()) {
        _purchasesUpdated.RaiseReporting();
    }
}

Task<bool> GooglePlayPurchaseServiceFacade::EnsureInitialized(CancellationToken) {
    const auto state = _billingClient->ConnectionState();
    if (state == ConnectionState::Connected) {
        co_return true;
    }
    if (state == ConnectionState::Closed) {
        throw PurchasingUnavailableException("IBillingClient instance already disposed.");
    }
    // While StartConnection() pauses between two attempts, the client is disconnected, too. Then no second one is
    // started.
    if (!_connection || (state == ConnectionState::Disconnected && _connection.IsFinished())) {
        _connection = _billingClient->StartConnection();
    }
    // Keeps the task alive, as `_connection` may be replaced before it ends.
    const auto connection = _connection;
    const auto result = (co_await SettledOnMain(connection)).Value();
    ThrowUnlessOk(result, "Billing Client connection failed.");
    co_return true;
}

Task<std::vector<PurchasableProduct>> GooglePlayPurchaseServiceFacade::GetProducts(
    std::vector<std::string> productNames, std::optional<std::string> typeOfProduct, CancellationToken token) {
    co_await EnsureInitialized(token);
    std::vector<std::string> types = {typeOfProduct.value_or(InAppProduct)};
    if (!typeOfProduct && _subscriptionPurchaseStrategy) {
        types.emplace_back(SubscriptionProduct);
    }
    std::vector<PurchasableProduct> products;
    for (const auto& type : types) {
        token.ThrowIfCancelled();
        const auto result =
            (co_await SettledOnMain(_billingClient->QueryProductDetailsAsync(productNames, type))).Value();
        ThrowUnlessOk(result, "QueryProductDetailsAsync failed for " + type + ".");
        for (const auto& details : result.ProductsDetailsList) {
            _cachedProducts[details.ProductId] = details;
            products.push_back(ToProduct(details));
        }
    }
    co_return products;
}

Task<std::optional<ProductDetails>> GooglePlayPurchaseServiceFacade::FindProductAsync(
    std::string productName, std::optional<std::string> typeOfProduct) {
    if (!_cachedProducts.contains(productName)) {
        co_await GetProducts({productName}, std::move(typeOfProduct), {});
    }
    const auto details = _cachedProducts.find(productName);
    co_return details == _cachedProducts.end() ? std::nullopt : std::optional(details->second);
}

Task<Ref<BasePurchase>> GooglePlayPurchaseServiceFacade::PurchaseProduct(PaymentRequestInfo paymentRequestInfo,
                                                                         CancellationToken token) {
    co_await EnsureInitialized(token);
    const auto name = paymentRequestInfo.ProductInfo->Name();
    const auto details = co_await FindProductAsync(name, std::nullopt);
    if (!details) {
        co_return FailedPurchase(name, {},
                                 {.ResponseCode = BillingResponseCode::ItemUnavailable,
                                  .DebugMessage = "Can't find requested product to purchase: " + name});
    }
    auto flow = co_await MakeFlowAsync(*details, token);
    token.ThrowIfCancelled();

    // This is set before the call, because the store may answer before the call returns. It also ends the wait of an
    // earlier purchase that was given up.
    _inflightProduct = name;
    _inflightPurchase = std::make_shared<CompletionSource<PurchasesBillingResult>>();
    const auto answer = _inflightPurchase->Task();
    BillingResult launched;
    try {
        launched = _billingClient->LaunchBillingFlow(std::move(flow));
    } catch (...) {
        _inflightPurchase = nullptr;
        throw;
    }
    if (!launched.IsOk()) {
        _inflightPurchase = nullptr;
        co_return FailedPurchase(name, *details, launched);
    }
    auto update = co_await answer;
    if (!update.IsOk()) {
        co_return FailedPurchase(name, *details, update);
    }
    const auto own =
        std::ranges::find_if(update.Purchases, [&](const auto& purchase) { return purchase.Covers(name); });
    if (own == update.Purchases.end()) {
        update.DebugMessage = "The purchase (" + name + ") was not found in OK BillingResult.";
        co_return FailedPurchase(name, *details, update);
    }
    co_return GooglePlayPurchase::FromPurchase(std::move(*own), details->ProductType);
}

Task<BillingFlowParams> GooglePlayPurchaseServiceFacade::MakeFlowAsync(ProductDetails details,
                                                                       CancellationToken token) {
    BillingFlowParams flow{.AccountIdentifiers = {.ObfuscatedAccountId = _obfuscatedAccountId},
                           .ProductDetails = {details}};
    if (details.ProductType != SubscriptionProduct) {
        co_return flow;
    }
    if (!_subscriptionPurchaseStrategy) {
        throw InvalidOperationError("GooglePlayPurchaseServiceFacade was not initialized to use subscriptions.");
    }
    const auto offer = _subscriptionPurchaseStrategy->GetPreferredSubscriptionOffer(details);
    if (offer) {
        flow.OfferToken = offer->OfferToken;
    }
    const auto purchases = co_await QueryPurchasesAsync(SubscriptionProduct);
    const auto current = std::ranges::find_if(purchases, [&](const auto& purchase) {
        return purchase.State == GooglePlay::PurchaseState::Purchased && !purchase.Covers(details.ProductId);
    });
    if (current != purchases.end() && !current->Products.empty()) {
        auto currentDetails = co_await FindProductAsync(current->Products.front(), SubscriptionProduct);
        const auto mode = co_await _subscriptionPurchaseStrategy->GetReplacementMode(
            *current, std::move(currentDetails), details, offer, std::move(token));
        co_await MainThread();
        flow.SubscriptionUpdateParameters = {current->PurchaseToken, mode};
    }
    co_return flow;
}

Task<std::vector<GooglePlay::Purchase>> GooglePlayPurchaseServiceFacade::QueryPurchasesAsync(std::string productType) {
    auto result = (co_await SettledOnMain(_billingClient->QueryPurchasesAsync(productType))).Value();
    ThrowUnlessOk(result, "QueryPurchasesAsync failed for " + productType + ".");
    co_return std::move(result.Purchases);
}

Task<std::vector<Ref<BasePurchase>>> GooglePlayPurchaseServiceFacade::GetRecoverablePurchases(CancellationToken token) {
    co_await EnsureInitialized(std::move(token));
    // The phone's store reports the purchases of all accounts that play on the phone. Another account's purchase must
    // not keep this one from buying the same product.
    const auto isOwn = [this](const GooglePlay::Purchase& purchase) {
        const auto& account = purchase.AccountIdentifiers.ObfuscatedAccountId;
        return account.empty() || _obfuscatedAccountId.empty() || account == _obfuscatedAccountId;
    };
    std::vector<Ref<BasePurchase>> recoverable;
    for (auto& purchase : co_await QueryPurchasesAsync(InAppProduct)) {
        if (purchase.State == GooglePlay::PurchaseState::Purchased && isOwn(purchase)) {
            recoverable.push_back(GooglePlayPurchase::FromPurchase(std::move(purchase), InAppProduct));
        }
    }
    if (_subscriptionPurchaseStrategy) {
        for (auto& purchase : co_await QueryPurchasesAsync(SubscriptionProduct)) {
            if (purchase.State == GooglePlay::PurchaseState::Purchased && !purchase.IsAcknowledged && isOwn(purchase)) {
                recoverable.push_back(GooglePlayPurchase::FromPurchase(std::move(purchase), SubscriptionProduct));
            }
        }
    }
    co_return recoverable;
}

Task<bool> GooglePlayPurchaseServiceFacade::FulfillPurchase(Ref<BasePurchase> purchase, CancellationToken) {
    const auto purchaseToken = dynamic_cast<const GooglePlayPurchase&>(*purchase).OriginalPurchase.PurchaseToken;
    if (purchase->ProductType == ProductType::Subscription) {
        co_return (co_await _billingClient->AcknowledgePurchase(purchaseToken)).IsOk();
    }
    co_return (co_await _billingClient->ConsumeAsync(purchaseToken)).IsOk();
}

}  // namespace Halcy::PaymentFlow
