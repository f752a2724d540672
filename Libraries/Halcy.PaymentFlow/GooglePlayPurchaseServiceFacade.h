#pragma once

#include "Libraries/Halcy.PaymentFlow/Exceptions.h"
#include "Libraries/Halcy.PaymentFlow/SubscriptionPurchaseStrategies.h"
#include "Libraries/Halcy.PaymentFlow/UserDependentPurchaseServiceFacadeDecorator.h"
#include "Libraries/Veltrano.Purchases/IBillingClient.h"

namespace Halcy::PaymentFlow {

// The store has answered with another code than Ok.
class BillingResponseFailedException final : public PurchasingUnavailableException {
public:
    BillingResponseFailedException(const std::string& message, const GooglePlay::BillingResult& result)
        : PurchasingUnavailableException(Text::Format("{0} ResponseCode: {1} DebugMessage: {2}", message,
                                                      result.ResponseCode, result.DebugMessage)) {}
    const char* TypeName() const noexcept override { return "BillingResponseFailedException"; }
};

// Buys through a billing client, which answers on any thread. Main thread only; one purchase at a time.
class GooglePlayPurchaseServiceFacade final : public Object, public IGooglePlayPurchaseServiceFacade {
public:
    // Without a strategy there are no subscriptions.
    GooglePlayPurchaseServiceFacade(Ref<GooglePlay::IBillingClient> billingClient,
                                    Ref<ISubscriptionPurchaseStrategy> subscriptionPurchaseStrategy)
        : _billingClient(std::move(billingClient)),
          _subscriptionPurchaseStrategy(std::move(subscriptionPurchaseStrategy)) {}
    void Created() override;
    // Gives up the purchase that waits for the store.
    void Dispose() override;

    // The store reports purchases, and nobody waits for them. They are among the recoverable ones.
    Event<>& PurchasesUpdated() { return _purchasesUpdated; }

    // Those that the store knows: of one type ("inapp"), or of all.
    Task<std::vector<PurchasableProduct>> GetProducts(std::vector<std::string> productNames,
                                                      std::optional<std::string> typeOfProduct,
                                                      CancellationToken token);

    const std::type_info& PurchaseType() const override { return typeid(GooglePlayPurchase); }
    void SetAccountIdToUse(std::string obfuscatedAccountId) override {
        _obfuscatedAccountId = std::move(obfuscatedAccountId);
    }
    Task<std::vector<Ref<BasePurchase>>> GetRecoverablePurchases(CancellationToken token) override;
    // Consumes it, or acknowledges a subscription.
    Task<bool> FulfillPurchase(Ref<BasePurchase> purchase, CancellationToken token) override;
    Task<bool> EnsureInitialized(CancellationToken token) override;
    // Once the store's sheet is up, only the store ends this.
    Task<Ref<BasePurchase>> PurchaseProduct(PaymentRequestInfo paymentRequestInfo, CancellationToken token) override;

private:
    void OnPurchasesUpdated(const GooglePlay::PurchasesBillingResult& update);
    Task<std::vector<GooglePlay::Purchase>> QueryPurchasesAsync(std::string productType);
    Task<std::optional<GooglePlay::ProductDetails>> FindProductAsync(std::string productName,
                                                                     std::optional<std::string> typeOfProduct);
    Task<GooglePlay::BillingFlowParams> MakeFlowAsync(GooglePlay::ProductDetails details, CancellationToken token);

    const Ref<GooglePlay::IBillingClient> _billingClient;
    const Ref<ISubscriptionPurchaseStrategy> _subscriptionPurchaseStrategy;
    Subscription _updates;
    OrderedMap<std::string, GooglePlay::ProductDetails> _cachedProducts;
    Task<GooglePlay::BillingResult> _connection;
    std::string _obfuscatedAccountId;
    // Of the purchase that waits for the store, and what it buys.
    Ref<CompletionSource<GooglePlay::PurchasesBillingResult>> _inflightPurchase;
    std::string _inflightProduct;
    Event<> _purchasesUpdated;
};

}  // namespace Halcy::PaymentFlow
