#pragma once

#include "Libraries/Halcy.PaymentFlow/GooglePlayPurchaseServiceFacade.h"
#include "Libraries/Halcy.PaymentFlow/PaymentFlowService.h"
#include "Libraries/Halcy.PaymentFlow/TransactionsFacade.h"
#include "Libraries/Veltrano.Purchases/NativeBillingClient.h"

namespace Halcy::PaymentFlow {

class GooglePlayPaymentFlow;
class IpsPaymentFlow;

using GetProductsFunction = std::function<Task<std::vector<PurchasableProduct>>(std::vector<std::string> productNames)>;

// Puts a payment flow together:
//
//     PaymentFlowBuilder builder{.BaseUrl = url, .AuthorizedHttpService = http, .Delays = delays,
//                                .GetSessionToken = getSessionToken};
//     auto flow = builder.BuildGooglePlayPaymentFlow(nullptr, store);
struct PaymentFlowBuilder {
    // The address of the payments services.
    std::string BaseUrl;
    // The HTTP service that sends the player's session along.
    Ref<IHttpService> AuthorizedHttpService;
    Ref<IDelays> Delays;
    PaymentFlow::GetSessionToken GetSessionToken;
    bool SupportSubscriptions = false;
    // Whether personal offers can be bought, too.
    bool SupportOffers = false;
    // Gives the products that can be bought without a store.
    GetProductsFunction GetFakeProducts;
    PaymentFlow::CustomServiceConfiguration CustomServiceConfiguration;
    // The client of the phone's own store.
    Ref<GooglePlay::GoogleBillingClient> GoogleBillingClient;

    // Has to be called on the main thread. If the caller gives no billing client, the flow owns that of the phone;
    // without either, this throws an ArgumentError. If subscriptions are sold without a strategy, the subscription
    // service ranks the plans.
    Ref<GooglePlayPaymentFlow> BuildGooglePlayPaymentFlow(Ref<ISubscriptionPurchaseStrategy> strategy,
                                                          Ref<GooglePlay::IBillingClient> billingClient) const;
    Ref<IpsPaymentFlow> BuildIpsPaymentFlow() const;
};

// A store as the game uses it. It checks the store's products, and reports odd and missing ones as trace events.
class PaymentFlowBase : public Object, public IPaymentFlow {
public:
    Ref<IPaymentFlowService> Service() const override { return _service; }
    // The player's subscriptions in this store.
    const Ref<PaymentFlow::SubscriptionStateDataProvider>& SubscriptionStateDataProvider() const {
        return _subscriptions;
    }
    // The name that the payments services give this store.
    const std::string& MerchantType() const { return _subscriptions->MerchantType(); }
    Task<std::vector<PurchasableProduct>> GetProducts(std::vector<std::string> productNames,
                                                      CancellationToken token) override;
    Task<bool> EnsureInitialized(CancellationToken token) override {
        return _service->PurchaseServiceFacade()->EnsureInitialized(std::move(token));
    }
    Task<bool> ForceFulfill(std::string productId) override;

protected:
    PaymentFlowBase(Ref<PaymentFlowService> service, Ref<PaymentFlow::SubscriptionStateDataProvider> subscriptions)
        : _service(std::move(service)), _subscriptions(std::move(subscriptions)) {}
    virtual Task<std::vector<PurchasableProduct>> GetMarketProducts(std::vector<std::string> productNames,
                                                                    CancellationToken token) = 0;
    // The name of the products' type in trace events.
    virtual std::string ProductTypeName() const = 0;

private:
    const Ref<PaymentFlowService> _service;
    const Ref<PaymentFlow::SubscriptionStateDataProvider> _subscriptions;
};

// Sells for money in the phone's store.
class GooglePlayPaymentFlow final : public PaymentFlowBase {
public:
    // If a billing client is given, the flow closes it when it is disposed.
    GooglePlayPaymentFlow(Ref<PaymentFlowService> service,
                          Ref<PaymentFlow::SubscriptionStateDataProvider> subscriptions,
                          Ref<GooglePlayPurchaseServiceFacade> store, Ref<GooglePlay::GoogleBillingClient> ownClient)
        : PaymentFlowBase(std::move(service), std::move(subscriptions)),
          _store(std::move(store)),
          _ownClient(std::move(ownClient)) {}
    void Dispose() override;

    // Raised on the main thread when the store reports purchases that nobody waits for.
    Event<>& PurchasesUpdated() { return _store->PurchasesUpdated(); }

protected:
    Task<std::vector<PurchasableProduct>> GetMarketProducts(std::vector<std::string> productNames,
                                                            CancellationToken token) override {
        return _store->GetProducts(std::move(productNames), std::nullopt, std::move(token));
    }
    std::string ProductTypeName() const override { return "GooglePlayProduct"; }

private:
    const Ref<GooglePlayPurchaseServiceFacade> _store;
    const Ref<GooglePlay::GoogleBillingClient> _ownClient;
};

// Sells for the maker's own currency, and gives free products.
class IpsPaymentFlow final : public PaymentFlowBase {
public:
    IpsPaymentFlow(Ref<PaymentFlowService> service, Ref<PaymentFlow::SubscriptionStateDataProvider> subscriptions,
                   GetProductsFunction getProducts)
        : PaymentFlowBase(std::move(service), std::move(subscriptions)), _getProducts(std::move(getProducts)) {}

protected:
    Task<std::vector<PurchasableProduct>> GetMarketProducts(std::vector<std::string> productNames,
                                                            CancellationToken) override {
        return _getProducts ? _getProducts(std::move(productNames)) : ReadyTask(std::vector<PurchasableProduct>());
    }
    std::string ProductTypeName() const override { return "PurchasableProduct"; }

private:
    const GetProductsFunction _getProducts;
};

}  // namespace Halcy::PaymentFlow
