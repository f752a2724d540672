#pragma once

#include "Libraries/Halcy.PaymentFlow/Exceptions.h"
#include "Libraries/Halcy.PaymentFlow/SubscriptionPurchaseStrategies.h"
#include "Libraries/Halcy.PaymentFlow/UserDependentPurchaseServiceFacadeDecorator.h"
#include "Libraries/Veltrano.Purchases/IBillingClient.h"

namespace Halcy::PaymentFlow {

// The store has answered with an error code.
class BillingResponseFailedException final : public PurchasingUnavailableException {
public:
    BillingResponseFailedException(const std::string& message, const GooglePlay::BillingResult& result)
        : PurchasingUnavailableException(Text::Format("{0} ResponseCode: {1} DebugMessage: {2}", message,
                                                      result.ResponseCode, result.DebugMessage)) {}
    const char* TypeName() const noexcept override { return "BillingResponseFailedException"; }
};

// Buys through the phone's billing client, whose answers may come on any thread. It is used on the main thread only,
// for one purchase at a time.
class GooglePlayPurchaseServiceFacade final : public Object, public IGooglePlayPurchaseServiceFacade {
public:
    // Without a strategy, subscriptions can't be bought.
    GooglePlayPurchaseServiceFacade(Ref<GooglePlay::IBillingClient> billingClient,
                                    Ref<ISubscriptionPurchaseStrategy> subscriptionPurchaseStrategy)
        : _billingClient(std::move(billingClient)),
          _subscriptionPurchaseStrategy(std::move(subscriptionPurchaseStrategy)) {}
    void Created() override;
    // Gives up the purchase that is waiting for the store.
    void Dispose() override;

    // Raised when the store reports purchases that nobody waits for. GetRecoverablePurchases() then gives them.
    Event<>& PurchasesUpdated() { return _purchasesUpdated; }

    // The products among these that the store knows, of one type, such as "inapp", or of all types.
    Task<std::vector<PurchasableProduct>> GetProducts(std::vector<std::string> productNames,
                                                      std::optional<std::string> typeOfProduct,
                                                      CancellationToken token);

    const std::type_info& PurchaseType() const override { return typeid(GooglePlayPurchase); }
    void SetAccountIdToUse(std::string obfuscatedAccountId) override {
        _obfuscatedAccountId = std::move(obfuscatedAccountId);
    }
    Task<std::vector<Ref<BasePurchase>>> GetRecoverablePurchases(CancellationToken token) override;
    // Tells the store that the player has got the product: consumes it, or acknowledges a subscription.
    Task<bool> FulfillPurchase(Ref<BasePurchase> purchase, CancellationToken token) override;
    Task<bool> EnsureInitialized(CancellationToken token) override;
    // Once the store's sheet is open, the token no longer cancels this: only the store ends it.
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
    // The result of the purchase that is waiting for the store, and the name of its product.
    Ref<CompletionSource<GooglePlay::PurchasesBillingResult>> _inflightPurchase;
    std::string _inflightProduct;
    Event<> _purchasesUpdated;
};

}  // namespace Halcy::PaymentFlow
