#pragma once

#include "Libraries/Halcy.PaymentFlow/GooglePlayPurchaseServiceFacade.h"
#include "Libraries/Halcy.PaymentFlow/PaymentFlowService.h"
#include "Libraries/Halcy.PaymentFlow/TransactionsFacade.h"
#include "Libraries/Veltrano.Purchases/NativeBillingClient.h"

namespace Halcy::PaymentFlow {

class GooglePlayPaymentFlow;
class IpsPaymentFlow;

using GetProductsFunction = std::function<Task<std::vector<PurchasableProduct>>(std::vector<std::string> productNames)>;

// What a payment flow is made of:
//
//     PaymentFlowBuilder builder{.BaseUrl = url, .AuthorizedHttpService = http, .Delays = delays,
//                                .GetSessionToken = getSessionToken};
//     auto flow = builder.BuildGooglePlayPaymentFlow(nullptr, store);
struct PaymentFlowBuilder {
    // Of the maker's services.
    std::string BaseUrl;
    // Speaks for the player.
    Ref<IHttpService> AuthorizedHttpService;
    Ref<IDelays> Delays;
    PaymentFlow::GetSessionToken GetSessionToken;
    bool SupportSubscriptions = false;
    // Those of the personal offers service.
    bool SupportOffers = false;
    // What can be bought without a store.
    GetProductsFunction GetFakeProducts;
    PaymentFlow::CustomServiceConfiguration CustomServiceConfiguration;
    // The phone's own store.
    Ref<GooglePlay::GoogleBillingClient> GoogleBillingClient;

    // On the main thread. Without a billing client of the caller's, the flow owns the phone's; throws an ArgumentError
    // if there is none either. With subscriptions and no strategy, the subscription service tells what a plan is worth.
    Ref<GooglePlayPaymentFlow> BuildGooglePlayPaymentFlow(Ref<ISubscriptionPurchaseStrategy> strategy,
                                                          Ref<GooglePlay::IBillingClient> billingClient) const;
    Ref<IpsPaymentFlow> BuildIpsPaymentFlow() const;
};

// One store as the game holds it. What it sells is looked over: odd and missing products are noted among the traces.
class PaymentFlowBase : public Object, public IPaymentFlow {
public:
    Ref<IPaymentFlowService> Service() const override { return _service; }
    // What the player has subscribed to with this store.
    const Ref<PaymentFlow::SubscriptionStateDataProvider>& SubscriptionStateDataProvider() const {
        return _subscriptions;
    }
    // As the maker's services call the store.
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
    // For the traces.
    virtual std::string ProductTypeName() const = 0;

private:
    const Ref<PaymentFlowService> _service;
    const Ref<PaymentFlow::SubscriptionStateDataProvider> _subscriptions;
};

// For money.
class GooglePlayPaymentFlow final : public PaymentFlowBase {
public:
    // The billing client is closed with the flow, if there is one.
    GooglePlayPaymentFlow(Ref<PaymentFlowService> service,
                          Ref<PaymentFlow::SubscriptionStateDataProvider> subscriptions,
                          Ref<GooglePlayPurchaseServiceFacade> store, Ref<GooglePlay::GoogleBillingClient> ownClient)
        : PaymentFlowBase(std::move(service), std::move(subscriptions)),
          _store(std::move(store)),
          _ownClient(std::move(ownClient)) {}
    void Dispose() override;

    // The store reports purchases that nobody waits for, on the main thread.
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

// For the maker's own currency, and for what is free.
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
